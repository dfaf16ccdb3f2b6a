import styles from './NormalAppBar.module.css';
import { TitleBar } from './TitleBar.tsx';

/** A title bar that includes its background picture. */
export function NormalAppBar({ title }: { title: string }) {
  return (
    <div className={styles.bar}>
      <TitleBar title={title} />
    </div>
  );
}
