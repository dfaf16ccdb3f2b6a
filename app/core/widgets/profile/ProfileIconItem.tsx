import { Icon } from '../icons/Icon.tsx';
import type { IconName } from '../icons/icons.ts';
import styles from './ProfileIconItem.module.css';

/** Button that opens one of the user's pages. Four of them fit in a row. */
export function ProfileIconItem({ icon, label, onTap }: { icon: IconName; label: string; onTap: () => void }) {
  return (
    <button type="button" className={styles.item} onClick={onTap}>
      <span>
        <Icon name={icon} size={22} color="title" />
      </span>
      {label}
    </button>
  );
}
