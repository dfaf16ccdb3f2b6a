import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { LiveReading } from './LiveReading.ts';
import { LoadingIndicator } from './LoadingIndicator.tsx';
import { LoadFailed } from './lists/LoadFailed.tsx';
import type { Reading } from './Reading.ts';

interface Props<T> {
  reading: Reading<T> | LiveReading<T>;
  children: (value: T) => ReactNode;
  /** What shows until then. */
  loading?: ReactNode;
}

/** Shows what was read. Until then it says that it loads, and after a failure it offers to try again. */
export const WhenRead = observer(function WhenRead<T>({ reading, children, loading = <LoadingIndicator /> }: Props<T>) {
  if (reading.state === 'reading') return loading;
  if (reading.state === 'failed') return <LoadFailed tryAgain={reading.start} />;
  return children(reading.value as T);
});
