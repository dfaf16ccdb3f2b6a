import { tr } from '../../localization/tr.ts';
import { showQeshToast } from '../../widgets/notices/showQeshToast.tsx';

/** For a file that this browser cannot open. */
export function sayNotAdded(kind: 'image' | 'video'): void {
  const title = kind === 'image' ? tr('this image was not added') : tr('this video was not added');
  showQeshToast(title, tr('file_cannot_be_opened'), 'failure');
}
