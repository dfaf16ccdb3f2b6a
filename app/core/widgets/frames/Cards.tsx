import clsx from 'clsx';
import type { HTMLAttributes } from 'react';
import styles from './page.module.css';

/**
 * Adds padding to a page and gaps between its children. If the screen has only one page, use `<BaseScaffold cards>`
 * instead.
 */
export function Cards({ className, ...page }: HTMLAttributes<HTMLDivElement>) {
  return <div {...page} className={clsx(styles.page, className)} />;
}
