import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { Icon } from '../icons/Icon.tsx';
import styles from './EmptyListLoader.module.css';

/** Shown in place of a list that is still loading. */
export const EmptyListLoader = observer(function EmptyListLoader() {
  return (
    <div className={styles.loader} data-fills-page role="progressbar" aria-label={tr('loading_message')}>
      <Icon name="logo/outline" className={styles.logo} />
      <Icon name="arrows-rotate" className={styles.arrows} />
    </div>
  );
});
