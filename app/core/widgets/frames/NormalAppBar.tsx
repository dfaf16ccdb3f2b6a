import styles from './NormalAppBar.module.css';
import { TitleBar } from './TitleBar.tsx';

/** A title bar with a picture of its own, see `NormalScaffold`. */
export function NormalAppBar({ title }: { title: string }) {
  return (
    <div className={styles.bar}>
      <TitleBar title={title} />
    </div>
  );
}
