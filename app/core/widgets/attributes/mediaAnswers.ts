// Photos and videos as the answer to an attribute: those that are uploaded, and those that are still on this phone.

import type { Attributes } from '../../models/Attributes.ts';
import type { Pages } from '../../models/Pages.ts';
import { chooseMedia } from '../../screens/media/chooseMedia.tsx';
import { mediaWorkOf } from '../../screens/media/MediaWork.ts';
import type { UploadingFiles } from '../media/uploadingFiles.ts';
import { setAnswers } from './answers.ts';

/** Whether pictures or videos are still made ready, without which the form must not be stored. */
export const isPreparingMedia = (pages: readonly Pages[]): boolean =>
  pages.some(({ attributes }) => attributes.some((one) => one.isMedia && mediaWorkOf(one).isUnderWay));

/** Asks where they are to come from. To be called within a tap. */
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
