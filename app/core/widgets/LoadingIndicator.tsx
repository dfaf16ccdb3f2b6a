import { observer } from 'mobx-react-lite';
import { tr } from '../localization/tr.ts';
import styles from './LoadingIndicator.module.css';
import { Spinner } from './Spinner.tsx';

/** Centered spinner in place of content that is loading. Appears after a short delay, so fast loads do not flicker. */
export const LoadingIndicator = observer(function LoadingIndicator() {
  return (
    <div className={styles.space} data-fills-page role="status" aria-label={tr('loading_message')}>
      <Spinner />
    </div>
  );
});
