import { type ComponentType, useEffect, useState } from 'react';
import { LoadingIndicator } from '#core/widgets/LoadingIndicator.tsx';
import { reloadApp } from '#platform/app.ts';

/**
 * A screen whose code is loaded when it is first opened:
 * `const OrderScreen = lazyScreen(() => import('./OrderScreen.tsx').then((file) => file.OrderScreen));`
 */
export function lazyScreen<Props extends object>(load: () => Promise<ComponentType<Props>>): ComponentType<Props> {
  const code = new ScreenCode(load);
  return (props) => <LazyScreen code={code} props={props} />;
}

class ScreenCode<Props> {
  Screen: ComponentType<Props> | undefined;
  private hasFailed = false;

  constructor(private readonly load: () => Promise<ComponentType<Props>>) {}

  async fetch(): Promise<void> {
    try {
      this.Screen = await this.load();
    } catch (error) {
      // A newer build has taken the place of this one, or the browser remembers the failure: only a new page helps.
      if (this.hasFailed) await reloadApp();
      this.hasFailed = true;
      throw error;
    }
  }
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
