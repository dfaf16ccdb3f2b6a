import { Spinner } from '../../../widgets/Spinner.tsx';
import styles from './contents.module.css';

/** Progress ring. `fraction` is 1 while an uploaded file is being stored. */
export function Ring({ fraction }: { fraction: number | undefined }) {
  if (fraction === undefined || fraction === 1) return <Spinner />;
  return <span className={styles.ring} style={{ '--fraction': fraction }} />;
}
