import styles from './BouncingDots.module.css';

/** Loading indicator: three dots in the color and size of the surrounding text. */
export function BouncingDots() {
  return (
    <span className={styles.dots}>
      <i />
      <i />
      <i />
    </span>
  );
}
