import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { tr } from '../localization/tr.ts';
import styles from './LoadingOverlay.module.css';

/** Loading overlay with an animated cube. Blocks the app. `children` can show the progress. */
export const LoadingOverlay = observer(function LoadingOverlay({ children }: { children?: ReactNode }) {
  return (
    <div className={styles.overlay} role="alert" aria-busy="true">
      <div className={styles.card}>
        <div className={styles.cube}>
          <i />
          <i />
          <i />
          <i />
        </div>
        <p>{tr('loading_message')}</p>
        {children}
      </div>
    </div>
  );
});
