import { observer } from 'mobx-react-lite';
import { type FormEvent, useRef, useState } from 'react';
import { tr } from '../../localization/tr.ts';
import type { EntryHandle } from '../../navigation/Entry.ts';
import { openDialog } from '../../navigation/navigation.ts';
import { CustomAlertDialog } from '../../widgets/dialogs/CustomAlertDialog.tsx';
import { RoundedTextField } from '../../widgets/forms/RoundedTextField.tsx';
import { Icon } from '../../widgets/icons/Icon.tsx';
import styles from './askForCvv.module.css';

/** Asks for the three digits on the back of the card. Resolves to undefined if the user cancels. */
export function askForCvv(): Promise<string | undefined> {
  return openDialog<string>((dialog) => <CVVDialog dialog={dialog} />, { dismissOnTouchOutside: false }).result;
}

const CVVDialog = observer(function CVVDialog({ dialog }: { dialog: EntryHandle<string> }) {
  const [cvv, setCvv] = useState('');
  const [error, setError] = useState<string>();
  const form = useRef<HTMLFormElement>(null);

  function confirm(event?: FormEvent) {
    event?.preventDefault();
    if (cvv.length === 3) return dialog.close(cvv);
    setError(cvv ? tr('cvv_wrong') : tr('cvv_not_empty'));
    form.current?.querySelector('input')?.focus();
  }

  return (
    <CustomAlertDialog
      picture={<Icon name="account/credit-card" color="title" />}
      title={tr('Please enter the 3-digit cvv code')}
      titleColor="title"
      posBtnTxt={tr('ok')}
      posBtnPressed={confirm}
      negBtnTxt={tr('cancel')}
      negBtnPressed={() => dialog.close()}
    >
      <form ref={form} className={styles.form} onSubmit={confirm}>
        <RoundedTextField
          className={styles.field}
          placeholder={tr('CVV')}
          value={cvv}
          onChange={setCvv}
          error={error}
          inputMode="numeric"
          digitsOnly
          maxLength={3}
          // No autofill: the code proves that the user has the card and not only the phone.
          autoComplete="off"
          autoFocus
        />
        <p>{tr('The CVV code is a 3-digit number found on the back of your card')}</p>
      </form>
    </CustomAlertDialog>
  );
});
