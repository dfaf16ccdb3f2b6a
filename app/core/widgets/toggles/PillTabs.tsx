import clsx from 'clsx';
import { type AppColor, colorVariable } from '../../theme/AppColors.ts';
import styles from './PillTabs.module.css';

interface Props {
  labels: readonly string[];
  /** Index of the selected tab. */
  chosen: number;
  onChange: (place: number) => void;
  /** Color of the pill behind the selected label. */
  color?: AppColor;
  className?: string;
}

/** Tabs for a few pages, all on one line. */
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
