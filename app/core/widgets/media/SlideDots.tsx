import clsx from 'clsx';
import { Icon } from '../icons/Icon.tsx';
import styles from './SlideDots.module.css';

/** One dot for each slide, with the current one highlighted. */
export function SlideDots({ count, current }: { count: number; current: number }) {
  return (
    <div className={styles.dots}>
      <Icon name="caret-left" size={10} directional />
      {Array.from({ length: count }, (_, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: dots differ only in their position
        <i key={index} className={clsx(index === current && styles.current)} />
      ))}
      <Icon name="caret-left" size={10} directional className={styles.last} />
    </div>
  );
}
