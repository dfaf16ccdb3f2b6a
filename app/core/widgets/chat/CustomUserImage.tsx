import clsx from 'clsx';
import type { ConversationMembers } from '../../models/ConversationMembers.ts';
import { Icon } from '../icons/Icon.tsx';
import { Avatar } from '../pictures/Avatar.tsx';
import styles from './CustomUserImage.module.css';

/** Picture of the other member of a chat, or the app's logo for the support team. A green dot means "online". */
export function CustomUserImage({
  peer,
  isSupport,
}: {
  peer: ConversationMembers | undefined;
  isSupport: boolean | undefined;
}) {
  return (
    <span className={clsx(styles.image, peer?.lastSeen === 'now' && styles.online)}>
      {isSupport ? (
        <Icon name="logo/outline" size={45} color="surface" />
      ) : (
        <Avatar url={peer?.image} size={45} className={styles.picture} />
      )}
    </span>
  );
}
