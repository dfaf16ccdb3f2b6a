import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { AsyncData } from './AsyncData.ts';
import type { LiveData } from './LiveData.ts';
import { LoadingIndicator } from './LoadingIndicator.tsx';
import { LoadErrorView } from './lists/LoadErrorView.tsx';

interface Props<T> {
  data: AsyncData<T> | LiveData<T>;
  children: (value: T) => ReactNode;
  /** Shown while the data is loading. */
  loading?: ReactNode;
}

/** Renders data when it is loaded. Until then, shows a loading indicator, or a retry button if loading has failed. */
export const AsyncView = observer(function AsyncView<T>({ data, children, loading = <LoadingIndicator /> }: Props<T>) {
  if (data.state === 'loading') return loading;
  if (data.state === 'failed') return <LoadErrorView onRetry={data.start} />;
  return children(data.value as T);
});
