import { observer } from 'mobx-react-lite';
import { tr } from '../localization/tr.ts';
import styles from './LoadingIndicator.module.css';
import { Spinner } from './Spinner.tsx';

/** In the middle of the space of what is still loading. It shows itself only when that takes a moment. */
export const LoadingIndicator = observer(function LoadingIndicator() {
  return (
    <div className={styles.space} data-fills-page role="status" aria-label={tr('loading_message')}>
      <Spinner />
    </div>
  );
});
