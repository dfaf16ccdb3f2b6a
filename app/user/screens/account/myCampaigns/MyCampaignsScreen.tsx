import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import type { Entry } from '#core/navigation/Entry.ts';
import { useBackKey, useEntry } from '#core/navigation/EntryContext.ts';
import { stack } from '#core/navigation/navigation.ts';
import { returnToTab, tabOf, tabRoutes } from '#core/navigation/tabs.ts';
import noResults from '#core/theme/art/states/no-results.svg';
import { ButtonFrame } from '#core/widgets/buttons/ButtonFrame.tsx';
import { CampaignsList } from '#core/widgets/campaigns/CampaignsList.tsx';
import { BackgroundImageEnd, BackgroundScreen } from '#core/widgets/frames/BackgroundScreen.tsx';
import { TitleBar } from '#core/widgets/frames/TitleBar.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { PullToRefresh } from '#core/widgets/lists/PullToRefresh.tsx';
import { PillTabs } from '#core/widgets/toggles/PillTabs.tsx';
import { SlidingPages } from '#core/widgets/toggles/SlidingPages.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import styles from './MyCampaignsScreen.module.css';
import { MyCampaignsScreenProvider } from './MyCampaignsScreenProvider.ts';
import { campaignTabs } from './tabOfCampaign.ts';

export const MyCampaignsScreen = observer(function MyCampaignsScreen() {
  const { tab, lists, showTab, refresh, isRefreshing } = useStateObject(() => new MyCampaignsScreenProvider());
  useBackToAccount();

  const header = (
    <>
      <TitleBar
        title={tr('my_ads')}
        action={
          <ButtonFrame aria-label={tr('reload')} busy={isRefreshing} onClick={refresh}>
            <Icon name="arrows-rotate" size={18} />
          </ButtonFrame>
        }
      />
      <PillTabs
        className={styles.tabs}
        labels={campaignTabs.map((name) => tr(name))}
        selectedIndex={campaignTabs.indexOf(tab)}
        onChange={showTab}
      />
    </>
  );
  return (
    <BackgroundScreen imageHeight={137} header={header} hasScrollingPages>
      <SlidingPages page={campaignTabs.indexOf(tab)} onSwipe={showTab} pageHeader={<BackgroundImageEnd />}>
        {campaignTabs.map((name) => (
          <PullToRefresh key={name} className={styles.page} refresh={refresh}>
            <CampaignsList
              list={lists[name]}
              className={styles.list}
              emptyText={tr('no_own_ads')}
              picture={noResults}
            />
          </PullToRefresh>
        ))}
      </SlidingPages>
    </BackgroundScreen>
  );
});

/**
 * Makes the back key open the account tab instead of the home screen. After the user has deleted an advertisement, the
 * home screen is below this one.
 */
function useBackToAccount(): void {
  const screen = useEntry();
  const below = stack.screens[stack.screens.indexOf(screen as Entry) - 1];
  useBackKey(() => returnToTab(tabRoutes.account), tabOf(below?.name) === 'home');
}
