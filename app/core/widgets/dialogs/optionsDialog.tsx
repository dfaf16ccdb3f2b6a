import type { ReactNode } from 'react';
import { tr } from '../../localization/tr.ts';
import type { EntryHandle } from '../../navigation/Entry.ts';
import type { AppColor } from '../../theme/AppColors.ts';
import { Icon } from '../icons/Icon.tsx';
import { CustomAlertDialog } from './CustomAlertDialog.tsx';

export interface DialogOptions {
  title?: string;
  desc?: ReactNode;
  /** Shown in the round badge at the top. */
  header?: ReactNode;
  titleColor?: AppColor;
  /** Each button is shown only if it has an action or a text. A tap closes the dialog and then runs the action. */
  btnOkOnPress?: () => unknown;
  btnOkText?: string;
  okBtnColor?: AppColor;
  btnCancelOnPress?: () => unknown;
  btnCancelText?: string;
  /** Text size of the first button in units of 0.07rem: 20 means 1.4rem. The text is never smaller than 1.1rem. */
  textBtnSize?: number;
}

/**
 * A message with up to two buttons, for `openDialog`. The dialog's result is true after a tap on the first button, and
 * false after a tap on the second.
 */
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
  (dialog: EntryHandle<boolean>) => {
    const closeWith = (answer: boolean, onPress?: () => unknown) => () => {
      dialog.close(answer);
      onPress?.();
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
