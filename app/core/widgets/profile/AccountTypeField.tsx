import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import type { ProfileType } from '../../models/enumerations.ts';
import { ChoicesButtonsPicker } from '../choices/ChoicesButtonsPicker.tsx';
import { FieldFrame } from '../forms/FieldFrame.tsx';
import { RoundedTextField } from '../forms/RoundedTextField.tsx';
import styles from './AccountTypeField.module.css';
import { accountTypes } from './personalDetails.ts';

interface Props {
  value: ProfileType | undefined;
  /** Number in the commercial register. Only for companies. */
  registryNumber: string;
  /** Absent if the account type is read-only. */
  onChange?: ((type: (typeof accountTypes)[number]) => void) | undefined;
  onRegistryNumberChange?: ((registryNumber: string) => void) | undefined;
  error?: string | undefined;
}

/** Field for the account type (person or company), and for a company's number in the commercial register. */
export const AccountTypeField = observer(function AccountTypeField({
  value,
  registryNumber,
  onChange,
  onRegistryNumberChange,
  error,
}: Props) {
  return (
    <div className={styles.field}>
      <h2>{tr('sign_up_account_type')}</h2>
      <FieldFrame error={error} className={onChange ? undefined : styles.fixed}>
        <ChoicesButtonsPicker
          choices={accountTypes.map((value) => ({ value, label: tr(`sign_up_${value}`) }))}
          value={accountTypes.find((type) => type === value)}
          onChange={(type) => onChange?.(type)}
          buttonWidth={105}
        />
      </FieldFrame>
      {value === 'intermediary' && (
        <RoundedTextField
          inputMode="numeric"
          digitsOnly
          readOnly={!onRegistryNumberChange}
          label={tr('Commercial Registry')}
          placeholder={tr('Commercial Registry')}
          value={registryNumber}
          onChange={(typed) => onRegistryNumberChange?.(typed)}
        />
      )}
    </div>
  );
});
