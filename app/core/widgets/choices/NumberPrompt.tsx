import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { tr } from '../../localization/tr.ts';
import { useEntry } from '../../navigation/EntryContext.ts';
import { CustomAlertDialog } from '../dialogs/CustomAlertDialog.tsx';
import { RoundedTextField } from '../forms/RoundedTextField.tsx';
import { Icon } from '../icons/Icon.tsx';

interface Props {
  initialValue: number;
  maxLength?: number | undefined;
}

/** Dialog that asks for a whole number. Its result is undefined if the user types no number. */
export const NumberPrompt = observer(function NumberPrompt({ initialValue, maxLength }: Props) {
  const dialog = useEntry<number>();
  const [text, setText] = useState(String(initialValue));
  const number = Number.parseInt(text, 10);
  // Discard numbers that are too large for JavaScript to represent exactly.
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
          // Otherwise, the Enter key would also press the button that is focused after the dialog has closed.
          event.preventDefault();
          confirm();
        }}
        autoFocus
      />
    </CustomAlertDialog>
  );
});
