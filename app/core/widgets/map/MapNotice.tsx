import { observer } from 'mobx-react-lite';
import type { TextKey } from '../../localization/texts/keys.ts';
import { tr } from '../../localization/tr.ts';
import { UnfilledButton } from '../buttons/UnfilledButton.tsx';
import { LoadingIndicator } from '../LoadingIndicator.tsx';
import { useOnReturn } from '../useOnReturn.ts';
import styles from './MapNotice.module.css';
import type { GroundState } from './MapSurface.ts';

/** Lies over a map that cannot be seen yet, or not at all. */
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
  return ground === 'unreachable' ? (
    <Unreachable onReload={onReload} />
  ) : (
    <Notice text="map_cannot_be_drawn" onReload={onReload} />
  );
});

const Unreachable = observer(function Unreachable({ onReload }: { onReload: () => void }) {
  useOnReturn(onReload);
  return <Notice text="please_check_your_internet_connection" onReload={onReload} />;
});

const Notice = observer(function Notice({ text, onReload }: { text: TextKey; onReload: () => void }) {
  return (
    <div className={styles.notice}>
      <p>{tr(text)}</p>
      <UnfilledButton onClick={onReload}>{tr('reload')}</UnfilledButton>
    </div>
  );
});
