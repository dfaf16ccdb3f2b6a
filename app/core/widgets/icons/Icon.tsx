import clsx from 'clsx';
import { type AppColor, colorVariable } from '../../theme/AppColors.ts';
import styles from './Icon.module.css';
import type { IconName } from './icons.ts';

interface Props {
  name: IconName;
  /** In units of the design; without it the icon is as high as the text around it. */
  size?: number;
  /** Without it, that of the text around it. */
  color?: AppColor;
  /** What a screen reader says. Without it the icon is an ornament. */
  label?: string;
  /** Drawn for a page from left to right, so it points the other way in Arabic. */
  directional?: boolean;
  className?: string;
}

/** A picture of one colour. */
export function Icon({ name, size, color, label, directional, className }: Props) {
  return (
    <svg
      className={clsx(styles.icon, directional && styles.directional, className)}
      style={{ fontSize: size && `${size / 10}rem`, color: color && colorVariable(color) }}
      role="img"
      aria-label={label}
      aria-hidden={!label}
    >
      <use href={`#icon-${name}`} />
    </svg>
  );
}
