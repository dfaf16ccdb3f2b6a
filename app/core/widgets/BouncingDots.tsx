import styles from './BouncingDots.module.css';

/** Something is on its way: three dots, of the colour and by the size of the text around them. */
export function BouncingDots() {
  return (
    <span className={styles.dots}>
      <i />
      <i />
      <i />
    </span>
  );
}
