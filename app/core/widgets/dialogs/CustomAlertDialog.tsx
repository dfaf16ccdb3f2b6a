import type { ReactNode } from 'react';
import { type AppColor, colorVariable } from '../../theme/AppColors.ts';
import { FilledButton } from '../buttons/FilledButton.tsx';
import styles from './CustomAlertDialog.module.css';

interface Props {
  /** Shown in the round badge at the top. */
  picture: ReactNode;
  title: string;
  titleColor?: AppColor;
  /** The body of the dialog. */
  children?: ReactNode;
  posBtnTxt?: string;
  posBtnPressed?: () => void;
  posBtnColor?: AppColor;
  /** The second button is shown only if it has a label. */
  negBtnTxt?: string;
  negBtnPressed?: () => void;
  /** Text size of the first button in units of 0.07rem: 20 means 1.4rem. The text is never smaller than 1.1rem. */
  textBtnSize?: number;
}

/** The standard dialog for messages and confirmations. Its buttons do not close it, so their handlers must do that. */
export function CustomAlertDialog({
  picture,
  title,
  titleColor = 'hint',
  children,
  posBtnTxt,
  posBtnPressed,
  posBtnColor = 'action',
  negBtnTxt,
  negBtnPressed,
  textBtnSize = 18,
}: Props) {
  return (
    <div className={styles.dialog}>
      <div className={styles.badge}>{picture}</div>
      <h2 style={{ color: colorVariable(titleColor) }}>{title}</h2>
      {children && <div className={styles.body}>{children}</div>}
      {posBtnTxt && (
        <div className={styles.buttons}>
          <FilledButton color={posBtnColor} textSize={textBtnSize} onClick={posBtnPressed}>
            {posBtnTxt}
          </FilledButton>
          {negBtnTxt && (
            <FilledButton color="secondary" textColor="text" textSize={18} onClick={negBtnPressed}>
              {negBtnTxt}
            </FilledButton>
          )}
        </div>
      )}
    </div>
  );
}
