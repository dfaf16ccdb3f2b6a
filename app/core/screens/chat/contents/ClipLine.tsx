import styles from './contents.module.css';

/** Progress bar of a voice clip. `part` is the part that was played, from 0 to 1. */
export function ClipLine({ part }: { part: number }) {
  return (
    <span
      className={styles.line}
      role="progressbar"
      aria-valuenow={Math.round(part * 100)}
      style={{ '--part': part }}
    />
  );
}
