import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { tr } from '../../localization/tr.ts';
import { useEntry } from '../../navigation/EntryContext.ts';
import { CustomAlertDialog } from '../dialogs/CustomAlertDialog.tsx';
import { RoundedTextField } from '../forms/RoundedTextField.tsx';
import { Icon } from '../icons/Icon.tsx';

interface Props {
  start: number;
  maxLength?: number | undefined;
}

/** Asks for a whole number. The dialog closes with it, or with nothing where none was typed. */
export const NumberPrompt = observer(function NumberPrompt({ start, maxLength }: Props) {
  const dialog = useEntry<number>();
  const [text, setText] = useState(String(start));
  const number = Number.parseInt(text, 10);
  // More than a number can hold exactly counts as nothing.
  const confirm = () => dialog.close(Number.isSafeInteger(number) ? number : undefined);
  return (
    <CustomAlertDialog
      picture={<Icon name="account/edit" color="title" />}
      title={tr('please_add_value')}
      titleColor="title"
      posBtnTxt={tr('ok')}
      posBtnPressed={confirm}
      negBtnTxt={tr('cancel')}
      negBtnPressed={() => dialog.close()}
    >
      <RoundedTextField
        value={text}
        onChange={setText}
        amount="whole"
        maxLength={maxLength}
        placeholder={tr('write_here')}
        enterKeyHint="done"
        onFocus={({ currentTarget }) => currentTarget.select()}
        onKeyDown={(event) => {
          if (event.key !== 'Enter') return;
          // Or else it also presses the button that has the focus after the dialog.
          event.preventDefault();
          confirm();
        }}
        autoFocus
      />
    </CustomAlertDialog>
  );
});
