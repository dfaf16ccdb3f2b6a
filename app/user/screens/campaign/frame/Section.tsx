import type { ReactNode } from 'react';
import styles from './Section.module.css';

/** A piece of the page, with a line above all but the first. */
export function Section({ title, children }: { title?: string; children?: ReactNode }) {
  return (
    <section className={styles.section}>
      {title && <h2>{title}</h2>}
      {children}
    </section>
  );
}
