import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { TryAgain } from '../buttons/TryAgain.tsx';
import { UnfilledButton } from '../buttons/UnfilledButton.tsx';
import { LoadingIndicator } from '../LoadingIndicator.tsx';
import styles from './MapNotice.module.css';
import type { GroundState } from './MapSurface.ts';

/** Covers a map that is still loading or cannot be shown. */
export const MapNotice = observer(function MapNotice({
  ground,
  onReload,
}: {
  ground: GroundState;
  onReload: () => void;
}) {
  if (ground === 'shown') return null;
  if (ground === 'loading')
    return (
      <div className={styles.loading}>
        <LoadingIndicator />
      </div>
    );
  return (
    <div className={styles.notice}>
      {ground === 'unreachable' ? (
        <>
          <p>{tr('please_check_your_internet_connection')}</p>
          <TryAgain tryAgain={onReload} />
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
