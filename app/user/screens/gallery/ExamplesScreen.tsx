import { observer } from 'mobx-react-lite';
import { type ComponentType, useEffect, useState } from 'react';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';
import { LoadingIndicator } from '#core/widgets/LoadingIndicator.tsx';
import styles from './ExamplesScreen.module.css';
import { examples } from './examples.ts';
import { LanguageSwitch } from './LanguageSwitch.tsx';

/** All states of one component, one below the other. */
export const ExamplesScreen = observer(function ExamplesScreen({ name }: { name: string }) {
  const [states, setStates] = useState<[string, ComponentType][]>();

  useEffect(() => {
    const component = examples.find((example) => example.name === name);
    component?.load().then((file) => setStates(Object.entries(file)));
  }, [name]);

  return (
    <BaseScaffold title={name} action={<LanguageSwitch />}>
      {!states && <LoadingIndicator />}
      {states?.map(([state, Example]) => (
        <section key={state} className={styles.example}>
          <h2 dir="ltr">{state.replaceAll(/[A-Z]/g, ' $&')}</h2>
          <Example />
        </section>
      ))}
    </BaseScaffold>
  );
});
