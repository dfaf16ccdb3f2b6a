import { Icon } from '../icons/Icon.tsx';
import type { IconName } from '../icons/icons.ts';
import styles from './ProfileIconImage.module.css';

/** Icon at the start of a row on the account page. */
export function ProfileIconImage({ icon }: { icon: IconName }) {
  return (
    <span className={styles.tile}>
      <Icon name={icon} size={18} color="title" />
    </span>
  );
}
