import { chooseFiles } from '#platform/fileInput.ts';
import { getDurationMs } from '#platform/player.ts';
import { compressVideo } from '#platform/videos.ts';
import { maxFileBytes } from '#wire/files.ts';
import { fileKind } from '../../data/fileKind.ts';
import { tr } from '../../localization/tr.ts';
import type { PickedFile } from '../../models/PickedFile.ts';
import { openDialog, stack } from '../../navigation/navigation.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';
import { ImageProcessing } from './ImageProcessing.ts';
import { type MediaSource, MediaSources } from './MediaSources.tsx';
import { MediaWork } from './MediaWork.ts';
import { maxVideoSeconds } from './maxVideoSeconds.ts';
import { editImages, pickImage, pickVideo } from './mediaScreens.tsx';
import { showFileRejected } from './showFileRejected.ts';

interface ChooseMediaOptions {
  /** Sources to offer, in this order. */
  sources: MediaSource[];
  /** Compresses videos and limits their length. By default, videos can have any length and stay unchanged. */
  shortVideos?: boolean;
  /** Lets the user pick only one file. By default, they can pick several from the gallery or the phone's files. */
  single?: boolean;
  /** Photos of documents get no watermark, and the crop area initially covers the whole photo. */
  areDocuments?: boolean;
  /** Tracks the compression of videos, so that the caller can show whether it is still running. */
  work?: MediaWork;
}

/**
 * Lets the user pick files from one of the `sources`, and returns them ready for upload. Leaves out files that cannot
 * be used, and tells the user.
 */
export async function chooseMedia({
  sources,
  work = new MediaWork(),
  ...options
}: ChooseMediaOptions): Promise<PickedFile[]> {
  let picked: Promise<PickedFile[]> | undefined;
  const dialog = openDialog((opened) => (
    <MediaSources
      sources={sources}
      onChoose={(source) => {
        opened.close();
        picked = pickFromSource[source]({ ...options, work });
      }}
    />
  ));
  await dialog.result;
  return ((await picked) ?? []).filter(isSmallEnough);
}

/**
 * Lets the user pick a picture from the phone and adds the watermark. Returns an empty list if the user picks none.
 * Must be called from a tap handler, because browsers only open a file picker in response to a user gesture.
 */
export const choosePicture = async () => editFiles(await chooseFiles({ kinds: ['picture'] }));

/** Like `choosePicture`, but without the watermark, which would cover the text of a document or an ad. */
export const choosePictureWithWords = async () => editFiles(await chooseFiles({ kinds: ['picture'] }), true);

type PickFiles = (options: Omit<ChooseMediaOptions, 'sources'> & { work: MediaWork }) => Promise<PickedFile[]>;

const pickFromSource: Record<MediaSource, PickFiles> = {
  async camera({ areDocuments }) {
    const photo = await pickImage({ isDocument: areDocuments });
    return photo ? [photo] : [];
  },

  async video({ shortVideos, work }) {
    // Use the phone's camera app, because `pickVideo` only records short videos.
    if (!shortVideos) return chooseFiles({ kinds: ['video'], camera: true });
    const video = await pickVideo();
    return video ? [await work.run(() => compressVideo(video))] : [];
  },

  async gallery({ single, shortVideos, areDocuments, work }) {
    const files = await chooseFiles({ kinds: ['picture', 'video'], multiple: !single });
    if (single && !shortVideos) return editPhotos(files);
    if (!shortVideos) return editFiles(files, areDocuments);
    const videos = files.filter((file) => fileKind(file) === 'video');
    const pictures = files.filter((file) => !videos.includes(file)).map(asPicture);
    const screen = stack.screens.at(-1);
    const compressedVideos = await work.run(() => compressShortVideos(videos));
    // If the user has left the screen meanwhile, compress the photos without opening the editor.
    const hasLeft = screen !== stack.screens.at(-1);
    return [...compressedVideos, ...(await (hasLeft ? work.run(() => compressPhotos(pictures)) : editFiles(pictures)))];
  },

  async file({ single }) {
    return single ? editPhotos(await chooseFiles()) : editFiles(await chooseFiles({ multiple: true }));
  },
};

async function compressPhotos(photos: PickedFile[]): Promise<PickedFile[]> {
  const compressed: PickedFile[] = [];
  for (const photo of photos) {
    const smaller = await ImageProcessing.instance.compress(photo).catch(() => showFileRejected('image'));
    if (smaller) compressed.push(smaller);
  }
  return compressed;
}

/**
 * Some phones report no media type for files from the gallery, so treat these files as pictures. Files that are not
 * pictures are rejected when they are decoded.
 */
const asPicture = (file: PickedFile) =>
  fileKind(file) === 'picture' ? file : new File([file], file.name, { type: 'image/jpeg' });

const editFiles = async (files: PickedFile[], skipsWatermark = false) =>
  files.length > 0 ? ((await editImages(files, { skipsWatermark })) ?? []) : [];

/** Opens the editor if there is a photo to edit. Otherwise returns the files unchanged. */
const editPhotos = async (files: PickedFile[]) =>
  files.some((file) => fileKind(file) === 'picture') ? editFiles(files) : files;

async function compressShortVideos(videos: PickedFile[]): Promise<PickedFile[]> {
  const compressed: PickedFile[] = [];
  for (const video of videos) if (await isShort(video)) compressed.push(await compressVideo(video));
  return compressed;
}

async function isShort(video: PickedFile): Promise<boolean> {
  try {
    const fits = (await getDurationMs(video)) <= maxVideoSeconds * 1000;
    if (!fits) showRejected(video, tr('video duration must not exceed 30 seconds'));
    return fits;
  } catch {
    showFileRejected('video');
    return false;
  }
}

/** Whether the file is within the size limit. If not, shows a notice with the file name. */
export function isSmallEnough(file: PickedFile): boolean {
  const fits = file.size <= maxFileBytes;
  if (!fits) showRejected(file, tr('file_too_large'));
  return fits;
}

function showRejected(file: PickedFile, reason: string): void {
  const desc = fileKind(file) === 'video' ? `${tr('this video was not added')}\n${reason}` : reason;
  FeedbackService.instance.showMessage({ title: file.name, desc });
}
