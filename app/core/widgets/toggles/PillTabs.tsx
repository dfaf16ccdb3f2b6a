import clsx from 'clsx';
import { type AppColor, colorVariable } from '../../theme/AppColors.ts';
import styles from './PillTabs.module.css';

interface Props {
  labels: readonly string[];
  /** The place of the present one. */
  chosen: number;
  onChange: (place: number) => void;
  /** Of the pill that slides under the present label. */
  color?: AppColor;
  className?: string;
}

/** A few pages to choose from, all on one line. */
export function PillTabs({ labels, chosen, onChange, color = 'action', className }: Props) {
  const look = { '--count': labels.length, '--chosen': chosen, '--pill': colorVariable(color) };
  return (
    <div className={clsx(styles.tabs, className)} style={look} role="tablist">
      {labels.map((label, place) => (
        <button
          key={label}
          type="button"
          role="tab"
          aria-selected={place === chosen}
          onClick={() => place !== chosen && onChange(place)}
        >
          {label}
        </button>
      ))}
    </div>
  );
}
