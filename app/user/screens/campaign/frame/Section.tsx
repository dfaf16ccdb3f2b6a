import clsx from 'clsx';
import type { ReactNode } from 'react';
import styles from './Section.module.css';

interface Props {
  title?: string;
  /** Gives every second row a grey background. */
  isStriped?: boolean;
  children?: ReactNode;
}

/** A section of the page. A line separates it from the previous one. Use `<h3>` for headings within the section. */
export function Section({ title, isStriped = false, children }: Props) {
  return (
    <section className={clsx(styles.section, isStriped && styles.striped)}>
      {title && <h2>{title}</h2>}
      {children}
    </section>
  );
}
