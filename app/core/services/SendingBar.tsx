import type { IObservableValue } from 'mobx';
import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { keepAwake } from '#platform/wakeLock.ts';
import styles from './SendingBar.module.css';

/** Progress bar for uploads, from 0 to 1. Hidden until `sent` has a value. */
export const SendingBar = observer(function SendingBar({ sent }: { sent: IObservableValue<number | undefined> }) {
  // Uploads are cut off when the phone goes to sleep. iPhones grant the first wake lock only in response to a tap, so
  // request it on mount and not when the first progress arrives.
  useEffect(keepAwake, []);
  const progress = sent.get();
  return progress !== undefined && <progress className={styles.bar} value={progress} />;
});
