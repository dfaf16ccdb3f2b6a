import type { ReactNode } from 'react';
import { useEntry } from '../../navigation/EntryContext.ts';
import { TopBackButton } from '../../widgets/buttons/TopBackButton.tsx';
import { SpokenHeading } from '../../widgets/SpokenHeading.tsx';
import styles from './Viewer.module.css';

/** A black screen with nothing but the way back and what is to be seen. */
export function Viewer({ title, children }: { title: string; children: ReactNode }) {
  const screen = useEntry();
  return (
    <div className={styles.viewer}>
      <SpokenHeading>{title}</SpokenHeading>
      <TopBackButton onClick={screen.goBack} />
      <div className={styles.space}>{children}</div>
    </div>
  );
}
