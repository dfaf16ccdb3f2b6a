import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { LiveReading } from './LiveReading.ts';
import { LoadingIndicator } from './LoadingIndicator.tsx';
import { LoadFailed } from './lists/LoadFailed.tsx';
import type { Reading } from './Reading.ts';

interface Props<T> {
  reading: Reading<T> | LiveReading<T>;
  children: (value: T) => ReactNode;
  /** Shown while the data is loading. */
  loading?: ReactNode;
}

/** Renders loaded data. Shows a loading indicator before that, and a retry button after a failure. */
export const WhenRead = observer(function WhenRead<T>({ reading, children, loading = <LoadingIndicator /> }: Props<T>) {
  if (reading.state === 'reading') return loading;
  if (reading.state === 'failed') return <LoadFailed tryAgain={reading.start} />;
  return children(reading.value as T);
});
