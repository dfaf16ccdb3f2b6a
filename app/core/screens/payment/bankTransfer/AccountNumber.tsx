import { observer } from 'mobx-react-lite';
import { copyText } from '#platform/sharing.ts';
import { tr } from '../../../localization/tr.ts';
import { ButtonFrame } from '../../../widgets/buttons/ButtonFrame.tsx';
import { Icon } from '../../../widgets/icons/Icon.tsx';
import styles from './BankTransferScreen.module.css';

/** A number of the chosen bank account, with a button to copy it. */
export const AccountNumber = observer(function AccountNumber({
  title,
  number,
}: {
  title: string;
  number: string | undefined;
}) {
  return (
    <div className={styles.number}>
      <h3>{title}</h3>
      <p dir="ltr">{number ?? '-'.repeat(38)}</p>
      {number && (
        <ButtonFrame className={styles.copy} onClick={() => copyText(number)}>
          <Icon name="copy" size={16} /> {tr('copy')}
        </ButtonFrame>
      )}
    </div>
  );
});
