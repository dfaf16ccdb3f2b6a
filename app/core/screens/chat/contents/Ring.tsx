import { Spinner } from '../../../widgets/Spinner.tsx';
import styles from './contents.module.css';

/** How much of something is done, from 0 to 1, or that it is under way. */
export function Ring({ part }: { part: number | undefined }) {
  if (part === undefined || part === 1) return <Spinner />;
  return <span className={styles.ring} style={{ '--part': part }} />;
}
