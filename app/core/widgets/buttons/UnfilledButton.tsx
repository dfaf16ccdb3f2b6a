import clsx from 'clsx';
import { type AppColor, colorVariable } from '../../theme/AppColors.ts';
import { ButtonFrame, type ButtonFrameProps } from './ButtonFrame.tsx';
import styles from './UnfilledButton.module.css';

interface Props extends ButtonFrameProps {
  color?: AppColor;
}

/** Outlined button for a secondary action. */
export function UnfilledButton({ color = 'selected', className, style, ...button }: Props) {
  return (
    <ButtonFrame
      {...button}
      className={clsx(styles.unfilled, className)}
      style={{ '--ink': colorVariable(color), ...style }}
    />
  );
}
