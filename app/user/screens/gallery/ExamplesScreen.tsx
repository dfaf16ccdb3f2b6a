import { observer } from 'mobx-react-lite';
import { type ComponentType, useEffect, useState } from 'react';
import { LanguageSwitch } from '#core/screens/language/LanguageSwitch.tsx';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';
import { LoadingIndicator } from '#core/widgets/LoadingIndicator.tsx';
import styles from './ExamplesScreen.module.css';
import { examples } from './examples.ts';

type State = { component: string; name: string; Example: ComponentType };

async function loadStates(component: string): Promise<State[]> {
  const selected = examples.filter(({ name }) => component === 'all' || component === name);
  const files = await Promise.all(selected.map(({ load }) => load()));
  return files.flatMap((file, index) =>
    Object.entries(file).map(([name, Example]) => ({ component: selected[index]?.name ?? '', name, Example })),
  );
}

/** Shows the examples of one component or, if `component` is "all", of all components. */
export const ExamplesScreen = observer(function ExamplesScreen({ component }: { component: string }) {
  const [states, setStates] = useState<State[]>();

  useEffect(() => {
    void loadStates(component).then(setStates);
  }, [component]);

  return (
    <BaseScaffold title={component} action={<LanguageSwitch />}>
      {!states && <LoadingIndicator />}
      {states?.map(({ component: owner, name, Example }) => (
        <section key={owner + name} className={styles.example}>
          <h2 dir="ltr">
            {component === 'all' && `${owner}:`} {name.replaceAll(/[A-Z]/g, ' $&')}
          </h2>
          <Example />
        </section>
      ))}
    </BaseScaffold>
  );
});
