import { Spinner } from '../../../widgets/Spinner.tsx';
import styles from './contents.module.css';

/**
 * Shows the progress of an upload or download as a ring. Shows a spinner if the progress is unknown, or if all data has
 * been sent and the app waits for the response.
 */
export function Ring({ fraction }: { fraction: number | undefined }) {
  if (fraction === undefined || fraction === 1) return <Spinner />;
  return <span className={styles.ring} style={{ '--fraction': fraction }} />;
}
