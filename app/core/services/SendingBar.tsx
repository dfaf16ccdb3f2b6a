import type { IObservableValue } from 'mobx';
import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { keepAwake } from '#platform/wakeLock.ts';
import styles from './SendingBar.module.css';

/** How much of what is being saved has been sent, from 0 to 1. It comes with the first report. */
export const SendingBar = observer(function SendingBar({ sent }: { sent: IObservableValue<number | undefined> }) {
  // A phone that falls asleep cuts uploads off. iPhones listen within a tap, and from then on.
  useEffect(keepAwake, []);
  const part = sent.get();
  return part !== undefined && <progress className={styles.bar} value={part} />;
});
