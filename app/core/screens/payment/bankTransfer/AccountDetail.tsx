import { observer } from 'mobx-react-lite';
import { copyText } from '#platform/sharing.ts';
import { tr } from '../../../localization/tr.ts';
import { ButtonFrame } from '../../../widgets/buttons/ButtonFrame.tsx';
import { Icon } from '../../../widgets/icons/Icon.tsx';
import styles from './BankTransferScreen.module.css';

/** A detail of the chosen bank account, such as its IBAN, with a button to copy it. */
export const AccountDetail = observer(function AccountDetail({
  title,
  value,
}: {
  title: string;
  value: string | undefined;
}) {
  return (
    <div className={styles.detail}>
      <h3>{title}</h3>
      <p dir="ltr">{value ?? '-'.repeat(38)}</p>
      {value && (
        <ButtonFrame className={styles.copy} onClick={() => copyText(value)}>
          <Icon name="copy" size={16} /> {tr('copy')}
        </ButtonFrame>
      )}
    </div>
  );
});
