import clsx from 'clsx';
import type { HTMLAttributes } from 'react';
import styles from './page.module.css';

/**
 * What stands below each other on a page, with the room around and between. `<BaseScaffold cards>` has it already; this
 * is for a page that is one of several.
 */
export function Cards({ className, ...page }: HTMLAttributes<HTMLDivElement>) {
  return <div {...page} className={clsx(styles.page, className)} />;
}
