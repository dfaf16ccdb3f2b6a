// Gallery to view and try UI components in both languages. It lists every component with a `Name.examples.tsx` file,
// which exports one component per state. Only the development build has this page, at "/gallery".

import { observer } from 'mobx-react-lite';
import { stack } from '#core/navigation/navigation.ts';
import { LanguageSwitch } from '#core/screens/language/LanguageSwitch.tsx';
import { UnfilledButton } from '#core/widgets/buttons/UnfilledButton.tsx';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';
import { RoundedContainer } from '#core/widgets/frames/RoundedContainer.tsx';
import { SettingsItem } from '#core/widgets/frames/SettingsItem.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { ExamplesScreen } from './ExamplesScreen.tsx';
import { examples, groups } from './examples.ts';
import styles from './GalleryScreen.module.css';

/**
 * Opens the gallery. The address "/gallery/FilledButton" also opens the examples of this component, and "/gallery/all"
 * opens all examples.
 */
export function openGallery(address: string): void {
  stack.push('screen', <GalleryScreen />, { address: '/gallery' });
  const name = address.split('/')[2];
  if (name === 'all' || examples.some((example) => example.name === name)) openExamples(name as string);
}

function openExamples(component: string): void {
  stack.push('screen', <ExamplesScreen component={component} />, { address: `/gallery/${component}` });
}

const GalleryScreen = observer(function GalleryScreen() {
  return (
    <BaseScaffold title="Gallery" action={<LanguageSwitch />}>
      <div className={styles.page} dir="ltr">
        <UnfilledButton onClick={() => openExamples('all')}>All on one page</UnfilledButton>
        {groups.map((group) => (
          <RoundedContainer key={group} className={styles.group}>
            <h2>{group}</h2>
            {examples
              .filter((example) => example.group === group)
              .map(({ name }) => (
                <SettingsItem
                  key={name}
                  title={name}
                  trailing={<Icon name="chevron-right" color="hint" />}
                  onTap={() => openExamples(name)}
                />
              ))}
          </RoundedContainer>
        ))}
      </div>
    </BaseScaffold>
  );
});
