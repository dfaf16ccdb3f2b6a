import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { MenuButton, type MenuItem } from '../../widgets/buttons/MenuButton.tsx';
import { Icon } from '../../widgets/icons/Icon.tsx';
import type { Attachments } from './Attachments.tsx';

/** Menu for sending pictures, videos, audio, files and places. */
export const AttachmentMenu = observer(function AttachmentMenu({ attachments }: { attachments: Attachments }) {
  // Do not wait for these calls, so that the menu closes immediately.
  const items: MenuItem[] = [
    { label: tr('image'), icon: 'image', onClick: () => void attachments.pickImageToSend() },
    { label: tr('video'), icon: 'video', onClick: () => void attachments.pickVideoToSend() },
    { label: tr('voice clip'), icon: 'microphone', onClick: () => void attachments.pickAudioFile() },
    { label: tr('location'), icon: 'location-dot', onClick: () => void attachments.pickLocation() },
    { label: tr('file'), icon: 'file-lines', onClick: () => void attachments.pickFile() },
  ];
  return (
    <MenuButton aria-label={tr('attach')} items={items}>
      <Icon name="paperclip" size={20} color="text" />
    </MenuButton>
  );
});
