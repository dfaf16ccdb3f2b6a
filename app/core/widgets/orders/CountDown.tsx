import styles from './CountDown.module.css';

/** The remaining minutes and seconds. */
export function CountDown({ seconds }: { seconds: number }) {
  const minutes = Math.floor(seconds / 60) % 60;
  return (
    <time className={styles.time} dir="ltr">
      {minutes}:{String(seconds % 60).padStart(2, '0')}
    </time>
  );
}
