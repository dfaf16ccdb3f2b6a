import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { Icon } from '../icons/Icon.tsx';
import styles from './CashMsgWidget.module.css';

/** Notice that the ordered service is paid for in cash. Shown below the title of a screen. */
export const CashMsgWidget = observer(function CashMsgWidget() {
  return (
    <p className={styles.band}>
      <Icon name="account/cash" size={20} />
      {tr('cash_msg')}
    </p>
  );
});
