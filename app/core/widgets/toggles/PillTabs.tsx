import clsx from 'clsx';
import { type AppColor, colorVariable } from '../../theme/AppColors.ts';
import styles from './PillTabs.module.css';

interface Props {
  labels: readonly string[];
  /** Index of the selected tab. */
  chosen: number;
  onChange: (index: number) => void;
  /** Color of the pill behind the selected label. */
  color?: AppColor;
  className?: string;
}

/** Tabs for a few pages, all on one line. */
export function PillTabs({ labels, chosen, onChange, color = 'action', className }: Props) {
  const cssVariables = { '--count': labels.length, '--chosen': chosen, '--pill': colorVariable(color) };
  return (
    <div className={clsx(styles.tabs, className)} style={cssVariables} role="tablist">
      {labels.map((label, index) => (
        <button
          key={label}
          type="button"
          role="tab"
          aria-selected={index === chosen}
          onClick={() => index !== chosen && onChange(index)}
        >
          {label}
        </button>
      ))}
    </div>
  );
}
