import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { RetryButton } from '../buttons/RetryButton.tsx';
import { UnfilledButton } from '../buttons/UnfilledButton.tsx';
import { LoadingIndicator } from '../LoadingIndicator.tsx';
import styles from './MapNotice.module.css';
import type { MapStatus } from './MapSurface.ts';

/** Covers a map that is still loading or cannot be shown. */
export const MapNotice = observer(function MapNotice({
  status,
  onReload,
}: {
  status: MapStatus;
  onReload: () => void;
}) {
  if (status === 'shown') return null;
  if (status === 'loading')
    return (
      <div className={styles.loading}>
        <LoadingIndicator />
      </div>
    );
  return (
    <div className={styles.notice}>
      {status === 'unreachable' ? (
        <>
          <p>{tr('please_check_your_internet_connection')}</p>
          <RetryButton onRetry={onReload} />
        </>
      ) : (
        <>
          <p>{tr('map_cannot_be_drawn')}</p>
          <UnfilledButton onClick={onReload}>{tr('reload')}</UnfilledButton>
        </>
      )}
    </div>
  );
});
