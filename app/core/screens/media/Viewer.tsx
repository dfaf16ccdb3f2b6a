import type { ReactNode } from 'react';
import { useEntry } from '../../navigation/EntryContext.ts';
import { TopBackButton } from '../../widgets/buttons/TopBackButton.tsx';
import { VisuallyHiddenHeading } from '../../widgets/VisuallyHiddenHeading.tsx';
import styles from './Viewer.module.css';

/** Black full-screen frame for a picture or video, with only a back button. */
export function Viewer({ title, children }: { title: string; children: ReactNode }) {
  const screen = useEntry();
  return (
    <div className={styles.viewer}>
      <VisuallyHiddenHeading>{title}</VisuallyHiddenHeading>
      <TopBackButton onClick={screen.goBack} />
      <div className={styles.space}>{children}</div>
    </div>
  );
}
