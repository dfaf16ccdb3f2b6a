import clsx from 'clsx';
import { type AppColor, colorVariable } from '../../theme/AppColors.ts';
import styles from './PillTabs.module.css';

interface Props {
  labels: readonly string[];
  /** Index of the selected tab. */
  selectedIndex: number;
  onChange: (index: number) => void;
  /** Color of the pill behind the selected label. */
  color?: AppColor;
  className?: string;
}

/** Tabs for a few pages, all on one line. */
export function PillTabs({ labels, selectedIndex, onChange, color = 'action', className }: Props) {
  const cssVariables = { '--count': labels.length, '--chosen': selectedIndex, '--pill': colorVariable(color) };
  return (
    <div className={clsx(styles.tabs, className)} style={cssVariables} role="tablist">
      {labels.map((label, index) => (
        <button
          key={label}
          type="button"
          role="tab"
          aria-selected={index === selectedIndex}
          onClick={() => index !== selectedIndex && onChange(index)}
        >
          {label}
        </button>
      ))}
    </div>
  );
}
