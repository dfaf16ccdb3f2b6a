import { observer } from 'mobx-react-lite';
import { tr } from '../localization/tr.ts';
import styles from './Veil.module.css';

/** A cube of four parts that fade in turn, while nothing else can be done. */
export const Veil = observer(function Veil() {
  return (
    <div className={styles.veil} role="alert" aria-busy="true">
      <div className={styles.card}>
        <div className={styles.cube}>
          <i />
          <i />
          <i />
          <i />
        </div>
        <p>{tr('loading_message')}</p>
      </div>
    </div>
  );
});
