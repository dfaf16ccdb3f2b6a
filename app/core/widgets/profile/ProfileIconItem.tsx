import { Icon } from '../icons/Icon.tsx';
import type { IconName } from '../icons/icons.ts';
import styles from './ProfileIconItem.module.css';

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
