import styles from './contents.module.css';

/** Progress bar of a voice clip. `fraction` is the part that has been played, from 0 to 1. */
export function ClipLine({ fraction }: { fraction: number }) {
  return (
    <span
      className={styles.line}
      role="progressbar"
      aria-valuenow={Math.round(fraction * 100)}
      style={{ '--fraction': fraction }}
    />
  );
}
