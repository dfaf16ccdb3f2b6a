import { tr } from '../../localization/tr.ts';
import { showQeshToast } from '../../widgets/notices/showQeshToast.tsx';

const titles = {
  image: 'this image was not added',
  video: 'this video was not added',
  sound: 'this_sound_was_not_added',
} as const;

/** Tells the user that a file was not added because the browser cannot open it. */
export function showFileRejected(kind: keyof typeof titles): void {
  showQeshToast(tr(titles[kind]), tr('file_cannot_be_opened'), 'failure');
}
