import clsx from 'clsx';
import type { HTMLAttributes } from 'react';
import styles from './page.module.css';

/**
 * Stacks the content of a page, with padding and gaps. `<BaseScaffold cards>` already includes it. Use it directly for
 * a screen with several pages.
 */
export function Cards({ className, ...page }: HTMLAttributes<HTMLDivElement>) {
  return <div {...page} className={clsx(styles.page, className)} />;
}
