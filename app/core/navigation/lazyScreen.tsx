import { type ComponentType, isValidElement, useEffect, useState } from 'react';
import { reloadApp } from '#platform/app.ts';
import { network } from '#platform/network.ts';
import { tr } from '../localization/tr.ts';
import { optionsDialog } from '../widgets/dialogs/optionsDialog.tsx';
import { LoadingIndicator } from '../widgets/LoadingIndicator.tsx';
import { openDialog, stack } from './navigation.ts';
import { buildScreen, type RouteName } from './routes.ts';

/**
 * Creates a screen whose code is loaded when it is first opened:
 * `const OrderScreen = lazyScreen(() => import('./OrderScreen.tsx').then((file) => file.OrderScreen));`
 */
export function lazyScreen<Props extends object>(load: () => Promise<ComponentType<Props>>): ComponentType<Props> {
  const code = new ScreenCode(load);
  const screen = (props: Props) => <LazyScreen code={code} props={props} />;
  codeByScreen.set(screen, code as ScreenCode<never>);
  return screen;
}

const codeByScreen = new WeakMap<object, ScreenCode<never>>();

/**
 * Preloads the code of a screen that the user will soon open. Does nothing when offline, because browsers cache a
 * failed import until the page is reloaded.
 */
export async function preloadScreen(name: RouteName): Promise<void> {
  if (network.isOffline) return;
  try {
    const screen = buildScreen(name, {});
    if (isValidElement(screen)) await codeByScreen.get(Object(screen.type))?.preload();
  } catch {
    // Ignore the failure, because opening the screen loads the code again.
  }
}

class ScreenCode<Props> {
  Screen: ComponentType<Props> | undefined;
  private hasFailed = false;

  constructor(private readonly importScreen: () => Promise<ComponentType<Props>>) {}

  async preload(): Promise<void> {
    this.Screen ??= await this.importScreen();
  }

  async load(): Promise<void> {
    try {
      this.Screen = await this.importScreen();
    } catch (error) {
      // After a second failure, a newer build has probably replaced this one, or the browser has cached the failed
      // import. In both cases, the page must be reloaded.
      if (this.hasFailed) await reloadApp(confirmReload);
      this.hasFailed = true;
      throw error;
    }
  }
}

/** Asks the user before a page reload if other screens are open, because their unsaved input would be lost. */
async function confirmReload(): Promise<boolean | undefined> {
  if (stack.screens.length === 1) return true;
  const dialog = optionsDialog({
    title: tr('page_not_loaded'),
    desc: tr('reload_loses_unsent'),
    btnOkText: tr('reload'),
    btnCancelText: tr('cancel'),
  });
  return openDialog<boolean>(dialog).result;
}

function LazyScreen<Props extends object>({ code, props }: { code: ScreenCode<Props>; props: Props }) {
  const { Screen } = code;
  const [, setIsLoaded] = useState(false);

  useEffect(() => {
    if (code.Screen) return;
    code.load().then(
      () => setIsLoaded(true),
      // Rethrown while rendering, so that the screen's `ErrorBoundary` catches it.
      (error) =>
        setIsLoaded(() => {
          throw error;
        }),
    );
  }, [code]);

  return Screen ? <Screen {...props} /> : <LoadingIndicator />;
}
