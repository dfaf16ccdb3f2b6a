import type { ReactNode } from 'react';
import { tr } from '../../localization/tr.ts';
import type { Opened } from '../../navigation/Entry.ts';
import type { AppColor } from '../../theme/AppColors.ts';
import { Icon } from '../icons/Icon.tsx';
import { CustomAlertDialog } from './CustomAlertDialog.tsx';

export interface DialogOptions {
  title?: string;
  desc?: ReactNode;
  /** What stands in the round badge. */
  header?: ReactNode;
  titleColor?: AppColor;
  /** A button stands there when it has an action or a text. It closes the dialog first. */
  btnOkOnPress?: () => unknown;
  btnOkText?: string;
  okBtnColor?: AppColor;
  btnCancelOnPress?: () => unknown;
  btnCancelText?: string;
  /** Of the first button's label, in units of the design. */
  textBtnSize?: number;
}

/** A message or a question with up to two answers, for `openDialog`, which gives true for the first and false for the second. */
export const optionsDialog =
  ({
    title = '',
    desc,
    header = <Icon name="states/alert" color="hint" />,
    titleColor,
    btnOkOnPress,
    btnOkText = btnOkOnPress && tr('ok'),
    okBtnColor,
    btnCancelOnPress,
    btnCancelText = btnCancelOnPress && tr('cancel'),
    textBtnSize,
  }: DialogOptions) =>
  (dialog: Opened<boolean>) => {
    const closeWith = (answer: boolean, act?: () => unknown) => () => {
      dialog.close(answer);
      act?.();
    };
    return (
      <CustomAlertDialog
        picture={header}
        title={title}
        titleColor={titleColor}
        posBtnTxt={btnOkText}
        posBtnPressed={closeWith(true, btnOkOnPress)}
        posBtnColor={okBtnColor}
        negBtnTxt={btnCancelText}
        negBtnPressed={closeWith(false, btnCancelOnPress)}
        textBtnSize={textBtnSize}
      >
        {desc}
      </CustomAlertDialog>
    );
  };
