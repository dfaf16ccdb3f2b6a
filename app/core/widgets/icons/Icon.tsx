import clsx from 'clsx';
import { type AppColor, colorVariable } from '../../theme/AppColors.ts';
import styles from './Icon.module.css';
import type { IconName } from './icons.ts';

interface Props {
  name: IconName;
  /** In tenths of a rem. Defaults to the height of the surrounding text. */
  size?: number;
  /** Defaults to the color of the surrounding text. */
  color?: AppColor;
  /** Read by screen readers. An icon without a label is decorative. */
  label?: string;
  /** Mirrors the icon in Arabic. For icons that follow the reading direction, such as arrows. */
  directional?: boolean;
  className?: string;
}

/** A single-color icon. It is a block element, so put it into a flex container to show it beside text. */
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
