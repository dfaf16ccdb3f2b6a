import type { PickedFile } from '../models/PickedFile.ts';

export type FileKind = 'picture' | 'video' | 'other';

const extensions: [FileKind, RegExp][] = [
  ['picture', /\.(jpe?g|jfif|png|bmp|gif|webp|avif|hei[cf]|tiff?|svg)$/i],
  ['video', /\.(mp4|m4v|mov|3gpp?|3g2|avi|wmv|mkv|webm|mpe?g)$/i],
];

/** Uses the media type, or the file extension when the browser does not know the type. */
export function fileKind({ name, type }: Pick<PickedFile, 'name' | 'type'>): FileKind {
  if (type.startsWith('image/')) return 'picture';
  if (type.startsWith('video/')) return 'video';
  if (type !== '' && type !== 'application/octet-stream') return 'other';
  return extensions.find(([, extension]) => extension.test(name))?.[0] ?? 'other';
}

/** Treats every file that is not a picture as a video. For records that only store pictures and videos. */
export function picturesAndVideos(files: PickedFile[]): { pictures: PickedFile[]; videos: PickedFile[] } {
  const isPicture = (file: PickedFile) => fileKind(file) === 'picture';
  return { pictures: files.filter(isPicture), videos: files.filter((file) => !isPicture(file)) };
}
