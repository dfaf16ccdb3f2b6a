import type { ReactNode } from 'react';
import { type AppColor, colorVariable } from '../../theme/AppColors.ts';
import { FilledButton } from '../buttons/FilledButton.tsx';
import styles from './CustomAlertDialog.module.css';

interface Props {
  /** What stands in the round badge at the top. */
  picture: ReactNode;
  title: string;
  titleColor?: AppColor;
  /** The body. */
  children?: ReactNode;
  posBtnTxt?: string;
  posBtnPressed?: () => void;
  posBtnColor?: AppColor;
  /** The second button stands there when it has a label. */
  negBtnTxt?: string;
  negBtnPressed?: () => void;
  /** Of the first button's label, in units of the design. */
  textBtnSize?: number;
}

/** The house's one way to tell something important or to ask before doing it. Its buttons do what the caller says. */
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
            <FilledButton color="quiet" textColor="text" textSize={18} onClick={negBtnPressed}>
              {negBtnTxt}
            </FilledButton>
          )}
        </div>
      )}
    </div>
  );
}
