// Photos and videos in a form. Some are already uploaded, others are still only on the phone.

import type { Attributes } from '../../models/Attributes.ts';
import type { Pages } from '../../models/Pages.ts';
import { chooseMedia } from '../../screens/media/chooseMedia.tsx';
import { mediaWorkOf } from '../../screens/media/MediaWork.ts';
import type { UploadingFiles } from '../media/uploadingFiles.ts';
import { setAnswers } from './answers.ts';

/** Whether photos or videos are still being processed. The form must not be saved until they are ready. */
export const isPreparingMedia = (pages: readonly Pages[]): boolean =>
  pages.some(({ attributes }) =>
    attributes.some((attribute) => attribute.isMedia && mediaWorkOf(attribute).isUnderWay),
  );

/** Must be called directly in a click handler, because browsers open the camera and the file picker only then. */
export async function addMedia(attribute: Attributes): Promise<void> {
  const picked = await chooseMedia({
    sources: attribute.canUploadVideo ? ['camera', 'video', 'gallery'] : ['camera', 'gallery'],
    shortVideos: true,
    work: mediaWorkOf(attribute),
  });
  if (picked.length > 0) setAnswers(attribute, { pickedFiles: [...attribute.pickedFiles, ...picked] });
}

export function removeMedia(attribute: Attributes, { kind, index }: Parameters<UploadingFiles['onRemove']>[0]): void {
  const { pickedFiles, urlFiles } = attribute;
  if (kind === 'file') {
    setAnswers(attribute, { pickedFiles: pickedFiles.toSpliced(index, 1) });
    return;
  }
  const removed = attribute.urlsOf(kind === 'image' ? 'IMAGE' : 'VIDEO')[index];
  setAnswers(attribute, { urlFiles: urlFiles.filter(({ url }) => url !== removed) });
}
