import clsx from 'clsx';
import { Icon } from '../icons/Icon.tsx';
import styles from './SlideDots.module.css';

/** How many slides there are, and which one shows. */
export function SlideDots({ count, current }: { count: number; current: number }) {
  return (
    <div className={styles.dots}>
      <Icon name="caret-left" size={10} directional />
      {Array.from({ length: count }, (_, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: A dot is nothing but its place.
        <i key={index} className={clsx(index === current && styles.current)} />
      ))}
      <Icon name="caret-left" size={10} directional className={styles.last} />
    </div>
  );
}
