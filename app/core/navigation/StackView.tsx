import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { NoticesView } from '../widgets/notices/NoticesView.tsx';
import { ignoreSecondTap } from './ignoreSecondTap.ts';
import { Layer } from './Layer.tsx';
import { stack } from './navigation.ts';
import styles from './StackView.module.css';

/** Renders the stack in a column as wide as a phone. All entries stay mounted, but only the top one is interactive. */
export const StackView = observer(function StackView() {
  useEffect(() => {
    const onKeyDown = ({ key }: KeyboardEvent) => {
      if (key === 'Escape' && stack.top?.kind !== 'screen') stack.goBack(1);
    };
    addEventListener('keydown', onKeyDown);
    return () => removeEventListener('keydown', onKeyDown);
  }, []);

  return (
    <main className={styles.column} onMouseDownCapture={ignoreSecondTap} onClickCapture={ignoreSecondTap}>
      {stack.entries.map((entry) => (
        <Layer key={entry.key} entry={entry} />
      ))}
      <NoticesView />
    </main>
  );
});
