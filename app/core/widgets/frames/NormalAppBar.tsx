import styles from './NormalAppBar.module.css';
import { TitleBar } from './TitleBar.tsx';

/** A title bar that stands for itself, for a screen that lays out the rest. */
export function NormalAppBar({ title }: { title: string }) {
  return (
    <div className={styles.bar}>
      <TitleBar title={title} />
    </div>
  );
}
