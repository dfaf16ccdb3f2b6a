import clsx from 'clsx';
import type { ReactNode } from 'react';
import { type AppColor, colorVariable } from '../../theme/AppColors.ts';
import { ButtonFrame, type ButtonFrameProps } from './ButtonFrame.tsx';
import styles from './FilledButton.module.css';

interface Props extends ButtonFrameProps {
  color?: AppColor;
  textColor?: AppColor;
  disabledColor?: AppColor;
  /** Text size in units of 0.07rem: 20 means 1.4rem. The text is never smaller than 1.1rem. */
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
