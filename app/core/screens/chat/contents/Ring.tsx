import { Spinner } from '../../../widgets/Spinner.tsx';
import styles from './contents.module.css';

/**
 * Progress ring. `fraction` is the completed part, from 0 to 1. Shows a spinner if `fraction` is undefined, and also
 * at 1, while an uploaded file is being stored.
 */
export function Ring({ fraction }: { fraction: number | undefined }) {
  if (fraction === undefined || fraction === 1) return <Spinner />;
  return <span className={styles.ring} style={{ '--fraction': fraction }} />;
}
