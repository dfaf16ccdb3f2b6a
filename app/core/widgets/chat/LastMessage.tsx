import { observer } from 'mobx-react-lite';
import type { TextKey } from '../../localization/texts/keys.ts';
import { tr } from '../../localization/tr.ts';
import type { ChatMessage } from '../../models/ChatMessage.ts';
import { Icon } from '../icons/Icon.tsx';
import type { IconName } from '../icons/icons.ts';
import { isolatePhoneNumbers } from '../isolatePhoneNumbers.tsx';
import styles from './LastMessage.module.css';

/**
 * Icon and label for each kind of message. The kind is the second part of the message type: "IMAGE" in "USER_IMAGE".
 */
const previewByKind: Record<string, [IconName, TextKey]> = {
  VOICE: ['microphone', 'voice clip'],
  IMAGE: ['image', 'image'],
  VIDEO: ['video', 'video'],
  LOCATION: ['location-dot', 'location'],
  AUDIO: ['microphone', 'voice clip'],
  FILE: ['file-lines', 'file'],
};

/** One-line preview of a message. */
export const LastMessage = observer(function LastMessage({ message }: { message: ChatMessage }) {
  const { messageType = '', messageContent, hideMessage } = message;
  const kind = messageType.split('_')[1] ?? '';
  const [icon, label] = previewByKind[kind] ?? [];
  if (kind !== 'TEXT' && !label) return null;
  return (
    <p className={styles.message}>
      {icon && <Icon name={icon} size={18} />}
      <span dir="auto">
        {label
          ? tr(label)
          : hideMessage
            ? tr('This message was deleted')
            : isolatePhoneNumbers(messageContent?.toString())}
      </span>
    </p>
  );
});
