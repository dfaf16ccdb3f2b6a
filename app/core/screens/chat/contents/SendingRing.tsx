import { observer } from 'mobx-react-lite';
import type { OutgoingMessage } from '../Outbox.ts';
import styles from './contents.module.css';
import { Ring } from './Ring.tsx';

/** Upload progress on top of a picture or video. */
export const SendingRing = observer(function SendingRing({ unsent }: { unsent: OutgoingMessage | undefined }) {
  if (unsent?.state !== 'sending') return null;
  return (
    <span className={styles.sending}>
      <Ring fraction={unsent.uploadProgress} />
    </span>
  );
});
