import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { Spinner } from '../Spinner.tsx';
import styles from './MediaAreComing.module.css';

/** In place of picked files, as long as a video among them is made smaller. */
export const MediaAreComing = observer(() => (
  <p className={styles.work} role="status">
    <Spinner />
    {tr('compressing video')}
  </p>
));
