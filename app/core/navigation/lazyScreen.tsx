import { type ComponentType, isValidElement, useEffect, useState } from 'react';
import { reloadApp } from '#platform/app.ts';
import { network } from '#platform/network.ts';
import { tr } from '../localization/tr.ts';
import { optionsDialog } from '../widgets/dialogs/optionsDialog.tsx';
import { LoadingIndicator } from '../widgets/LoadingIndicator.tsx';
import { openDialog, stack } from './navigation.ts';
import { buildScreen, type RouteName } from './routes.ts';

/**
 * A screen whose code is loaded when it is first opened:
 * `const OrderScreen = lazyScreen(() => import('./OrderScreen.tsx').then((file) => file.OrderScreen));`
 */
export function lazyScreen<Props extends object>(load: () => Promise<ComponentType<Props>>): ComponentType<Props> {
  const code = new ScreenCode(load);
  const screen = (props: Props) => <LazyScreen code={code} props={props} />;
  codes.set(screen, code as ScreenCode<never>);
  return screen;
}

const codes = new WeakMap<object, ScreenCode<never>>();

/**
 * Loads the code of a screen that the person will open soon, if there is a network: browsers remember code that has not come,
 * and only a new page helps then.
 */
export async function prepareScreen(name: RouteName): Promise<void> {
  if (network.isSurelyGone) return;
  try {
    const screen = buildScreen(name, {});
    if (isValidElement(screen)) await codes.get(Object(screen.type))?.prepare();
  } catch {
    // A failure counts only when the screen is opened.
  }
}

class ScreenCode<Props> {
  Screen: ComponentType<Props> | undefined;
  private hasFailed = false;

  constructor(private readonly load: () => Promise<ComponentType<Props>>) {}

  async prepare(): Promise<void> {
    this.Screen ??= await this.load();
  }

  async fetch(): Promise<void> {
    try {
      this.Screen = await this.load();
    } catch (error) {
      // A newer build has taken the place of this one, or the browser remembers the failure: only a new page helps.
      if (this.hasFailed) await reloadApp(mayReload);
      this.hasFailed = true;
      throw error;
    }
  }
}

/** Screens below may hold what somebody has typed, so they decide. */
async function mayReload(): Promise<boolean | undefined> {
  if (stack.screens.length === 1) return true;
  const question = optionsDialog({
    title: tr('page_not_loaded'),
    desc: tr('reload_loses_unsent'),
    btnOkText: tr('reload'),
    btnCancelText: tr('cancel'),
  });
  return openDialog<boolean>(question).result;
}

function LazyScreen<Props extends object>({ code, props }: { code: ScreenCode<Props>; props: Props }) {
  const { Screen } = code;
  const [, setIsLoaded] = useState(false);

  useEffect(() => {
    if (code.Screen) return;
    code.fetch().then(
      () => setIsLoaded(true),
      // Thrown while drawing, so that it reaches the screen's guard.
      (error) =>
        setIsLoaded(() => {
          throw error;
        }),
    );
  }, [code]);

  return Screen ? <Screen {...props} /> : <LoadingIndicator />;
}
