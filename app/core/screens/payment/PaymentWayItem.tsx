import clsx from 'clsx';
import { Icon } from '../../widgets/icons/Icon.tsx';
import type { IconName } from '../../widgets/icons/icons.ts';
import styles from './PaymentWayItem.module.css';

interface Props {
  icon: IconName;
  label: string;
  isChosen: boolean;
  onTap: () => void;
}

export function PaymentWayItem({ icon, label, isChosen, onTap }: Props) {
  return (
    <button
      type="button"
      className={clsx(styles.way, isChosen && styles.chosen)}
      aria-pressed={isChosen}
      onClick={onTap}
    >
      <Icon name={icon} size={36} />
      {label}
      {isChosen && <Icon name="circle-check" size={18} className={styles.tick} />}
    </button>
  );
}
