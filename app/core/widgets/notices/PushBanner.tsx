import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { ButtonFrame } from '../buttons/ButtonFrame.tsx';
import { Icon } from '../icons/Icon.tsx';
import { isolatePhoneNumbers } from '../isolatePhoneNumbers.tsx';
import styles from './PushBanner.module.css';

interface Props {
  title: string;
  body: string;
  open: () => void;
  close: () => void;
}

/** Banner for a push message that arrives while the app is open. A tap opens the page that the message is about. */
export const PushBanner = observer(function PushBanner({ title, body, open, close }: Props) {
  return (
    <div className={styles.banner} role="alert">
      <button type="button" className={styles.message} onClick={open}>
        <strong dir="auto">{title}</strong>
        <span dir="auto">{isolatePhoneNumbers(body)}</span>
      </button>
      <ButtonFrame className={styles.close} aria-label={tr('close')} onClick={close}>
        <Icon name="xmark" size={16} />
      </ButtonFrame>
    </div>
  );
});
