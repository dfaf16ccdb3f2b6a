import type { IObservableValue } from 'mobx';
import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { keepScreenOn } from '#platform/wakeLock.ts';
import styles from './UploadProgressBar.module.css';

/** Progress bar for uploads, from 0 to 1. Hidden until `uploadProgress` has a value. */
export const UploadProgressBar = observer(function UploadProgressBar({
  uploadProgress,
}: {
  uploadProgress: IObservableValue<number | undefined>;
}) {
  // Uploads are cut off when the phone goes to sleep. iPhones grant the first wake lock only in response to a tap, so
  // request it on mount and not when the first progress arrives.
  useEffect(keepScreenOn, []);
  const progress = uploadProgress.get();
  return progress !== undefined && <progress className={styles.bar} value={progress} />;
});
