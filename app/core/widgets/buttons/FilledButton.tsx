import clsx from 'clsx';
import type { ReactNode } from 'react';
import { type AppColor, colorVariable } from '../../theme/AppColors.ts';
import { ButtonFrame, type ButtonFrameProps } from './ButtonFrame.tsx';
import styles from './FilledButton.module.css';

interface Props extends ButtonFrameProps {
  color?: AppColor;
  textColor?: AppColor;
  disabledColor?: AppColor;
  /** The text is displayed smaller, at 70% of this size: 20 gives 14 design pixels (1.4rem). The minimum is 11. */
  textSize?: number;
  leading?: ReactNode;
  trailing?: ReactNode;
}

/** Button for a main action. Disabled without `onClick`, unless it submits a form. */
export function FilledButton({
  color = 'action',
  textColor = 'surface',
  disabledColor = 'disabled',
  textSize = 14,
  leading,
  trailing,
  className,
  style,
  children,
  ...button
}: Props) {
  const cssVariables = {
    '--fill': colorVariable(color),
    '--ink': colorVariable(textColor),
    '--off': colorVariable(disabledColor),
    '--text': `${Math.max(11, textSize * 0.7) / 10}rem`,
  };
  return (
    <ButtonFrame {...button} className={clsx(styles.filled, className)} style={{ ...cssVariables, ...style }}>
      {leading}
      {children}
      {trailing}
    </ButtonFrame>
  );
}
