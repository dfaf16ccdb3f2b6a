import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { Spinner } from '../Spinner.tsx';
import styles from './CompressingMessage.module.css';

/** Shown in place of picked files while a video is being compressed. */
export const CompressingMessage = observer(() => (
  <p className={styles.work} role="status">
    <Spinner />
    {tr('compressing video')}
  </p>
));
