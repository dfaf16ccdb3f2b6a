import styles from './RequiredStar.module.css';

/** Behind the name of what must be filled in. */
export const RequiredStar = () => (
  <span className={styles.star} aria-hidden>
    {' '}
    *
  </span>
);
