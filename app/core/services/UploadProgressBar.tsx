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
  // Phones stop uploads when they go to sleep, so keep the screen on. iPhones allow this only right after a tap, so do
  // not wait until the bar is visible.
  useEffect(keepScreenOn, []);
  const progress = uploadProgress.get();
  return progress !== undefined && <progress className={styles.bar} value={progress} />;
});
