// Bottom navigation bar of the main screens, with four tabs and a button in the middle that opens the services menu.
// Screens that extend behind the bar leave `var(--bar-height)` free at the bottom.

import { observer } from 'mobx-react-lite';
import { useRef } from 'react';
import { tr } from '#core/localization/tr.ts';
import { useBackKey } from '#core/navigation/EntryContext.ts';
import type { Screens } from '#core/navigation/tabs.ts';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import type { IconName } from '#core/widgets/icons/icons.ts';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import { isAndroid } from '#platform/device.ts';
import styles from './AppNavigationBar.module.css';
import { AppNavigationBarState } from './AppNavigationBarState.tsx';
import { CentreButton } from './CentreButton.tsx';
import { ServicesMenu } from './ServicesMenu.tsx';
import { useMenuFocus } from './useMenuFocus.ts';

const tabs = [
  { tab: 'home', icon: 'house', label: 'app_nav_home' },
  { tab: 'offers', icon: 'tags', label: 'app_nav_offers' },
  { tab: 'my_orders', icon: 'clipboard', label: 'app_nav_my_orders' },
  { tab: 'account', icon: 'user', label: 'app_nav_account' },
] as const satisfies { tab: Screens; icon: IconName; label: string }[];

const height = `calc(min(${isAndroid ? 7 : 8}rem, 10 * var(--unit)) + env(safe-area-inset-bottom))`;
document.documentElement.style.setProperty('--bar-height', height);

interface Props {
  /** The tab whose screen shows this bar. */
  screen: Screens;
  /** Passed by screens that control the menu themselves. Otherwise the bar creates its own state. */
  state?: AppNavigationBarState;
}

export const AppNavigationBar = observer(function AppNavigationBar({ screen, state }: Props) {
  const bar = useStateObject(() => state ?? new AppNavigationBarState(screen));
  const nav = useRef<HTMLElement>(null);
  useBackKey(bar.closeMenu, bar.menuShown);
  useMenuFocus(nav, bar.menuShown, bar.closeMenu);

  return (
    <nav ref={nav} className={styles.bar}>
      <ServicesMenu bar={bar} />
      <div className={styles.tabs}>
        {tabs.map(({ tab, icon, label }) => (
          <button
            key={tab}
            type="button"
            disabled={tab === screen}
            aria-current={tab === screen ? 'page' : undefined}
            onClick={() => bar.tapTab(tab)}
          >
            <Icon name={icon} size={20} />
            {tr(label)}
          </button>
        ))}
      </div>
      <CentreButton isOpen={bar.menuShown} onClick={bar.changeShowDialogState} />
    </nav>
  );
});
