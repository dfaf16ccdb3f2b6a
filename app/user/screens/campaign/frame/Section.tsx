import clsx from 'clsx';
import type { ReactNode } from 'react';
import styles from './Section.module.css';

interface Props {
  title?: string;
  /** Every second fact has grey behind it. */
  isStriped?: boolean;
  children?: ReactNode;
}

/** A piece of the page, with a line above all but the first. An `<h3>` is the heading of a part of it. */
export function Section({ title, isStriped = false, children }: Props) {
  return (
    <section className={clsx(styles.section, isStriped && styles.striped)}>
      {title && <h2>{title}</h2>}
      {children}
    </section>
  );
}
