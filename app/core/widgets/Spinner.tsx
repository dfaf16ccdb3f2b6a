import clsx from 'clsx';
import styles from './Spinner.module.css';

/** Something is on its way. As high as the text around it, and of its colour. */
export function Spinner({ className }: { className?: string }) {
  return <span className={clsx(styles.spinner, className)} />;
}
