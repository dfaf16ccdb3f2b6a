// An app with a few simple screens, for testing the navigation.

import { makeAutoObservable } from 'mobx';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { createRoot } from 'react-dom/client';
import { language } from '#core/localization/language.ts';
import { AppUser } from '#core/models/AppUser.ts';
import { openAddress } from '#core/navigation/deepLinks.ts';
import { useBackKey, useEntry, useForm } from '#core/navigation/EntryContext.ts';
import { Heading } from '#core/navigation/Heading.tsx';
import { lazyScreen } from '#core/navigation/lazyScreen.tsx';
import {
  connectHistory,
  navigateNamed,
  navigateRemoveUntil,
  navigateTo,
  openDialog,
  openLoadingOverlay,
  openSheet,
} from '#core/navigation/navigation.ts';
import { registerRoutes } from '#core/navigation/routes.ts';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import { App } from '#user/App.tsx';

const Lazy = lazyScreen(async () => {
  // Some browsers never retry a module that failed to load, but do retry other requests.
  await fetch('/LazyScreen');
  return (await import('./LazyScreen.tsx')).LazyScreen;
});

/** Counts how often the user has returned to a screen. */
class Returns {
  count = 0;

  constructor() {
    makeAutoObservable(this);
  }

  reload(): void {
    this.count++;
  }
}

const ReturnsCount = observer(function ReturnsCount() {
  const returns = useStateObject(() => new Returns());
  return <footer>{returns.count}</footer>;
});

/** A screen with a button for everything that can be opened. Displays the result of what was opened last. */
function TestScreen({ title }: { title: string }) {
  const entry = useEntry<string>();
  useForm();
  const [result, setResult] = useState('nothing yet');
  const [isMenuOpen, setIsMenuOpen] = useState(false);
  useBackKey(() => setIsMenuOpen(false), isMenuOpen);

  async function showResult(opened: { result: Promise<unknown> }) {
    setResult('open');
    setResult(`closed with ${(await opened.result) ?? 'nothing'}`);
  }

  function openOverlay() {
    const overlay = openLoadingOverlay();
    document.addEventListener('work done', () => overlay.close(), { once: true });
  }

  const actions = {
    screen: () => showResult(navigateTo(<TestScreen title={`${title}+`} />)),
    order: () => showResult(navigateNamed('/order_details_screen', { id: '7' })),
    dialog: () =>
      showResult(
        openDialog<string>((dialog) => (
          <button type="button" style={{ padding: 40, background: 'white' }} onClick={() => dialog.close('yes')}>
            yes
          </button>
        )),
      ),
    sheet: () => showResult(openSheet(<p style={{ height: 300, padding: 24 }}>a sheet</p>)),
    overlay: openOverlay,
    menu: () => setIsMenuOpen(true),
    lazy: () => navigateTo(<Lazy name="late" />),
    broken: () => navigateTo(<Broken />),
    'close with a result': () => entry.close(title),
  };

  return (
    <div style={{ padding: 24 }}>
      <Heading>{title}</Heading>
      <output>{result}</output>
      <ReturnsCount />
      {Object.entries(actions).map(([name, act]) => (
        <button key={name} type="button" style={{ display: 'block', padding: 8 }} onClick={act}>
          {name}
        </button>
      ))}
      {isMenuOpen && <nav>the menu</nav>}
      <p style={{ height: 1000 }}>a long page</p>
    </div>
  );
}

function Broken(): never {
  throw new Error('This screen cannot be drawn');
}

// Screens for orders require an account.
SettingsProvider.instance.setAppUser(new AppUser({ uid: 'sara' }));
registerRoutes({ '/order_details_screen': ({ id }) => <TestScreen title={`Order ${id}`} /> });
await language.change('en_US');
const address = connectHistory();
navigateRemoveUntil(<TestScreen title="Home" />);
openAddress(address);
createRoot(document.getElementById('app') as HTMLElement).render(<App />);
