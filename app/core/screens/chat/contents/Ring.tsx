import { Spinner } from '../../../widgets/Spinner.tsx';
import styles from './contents.module.css';

/**
 * Progress ring. `part` is the completed part, from 0 to 1. If it is unknown or complete, a spinner is shown instead.
 */
export function Ring({ part }: { part: number | undefined }) {
  if (part === undefined || part === 1) return <Spinner />;
  return <span className={styles.ring} style={{ '--part': part }} />;
}
