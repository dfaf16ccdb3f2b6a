// The screens behind the names by which messages, links and code of `core` open them, each in a line such as
// `'/order_details_screen': ({ id }) => <OrderDetailsScreen orderId={id} />`.

import { lazyScreen } from '#core/navigation/lazyScreen.tsx';
import { type Parameters, registerRoutes } from '#core/navigation/routes.ts';
import { BlockedUserScreen } from '#core/screens/gates/BlockedUserScreen.tsx';
import { ContactUsScreen } from '#core/screens/information/ContactUsScreen.tsx';
import { TermsConditionsScreen } from '#core/screens/information/fixedPages.tsx';
import { preferences } from '#platform/preferences.ts';
import { BeforeIntroScreen } from './screens/intro/BeforeIntroScreen.tsx';
import { IntroScreen } from './screens/intro/IntroScreen.tsx';
import { AccountScreen } from './screens/plain/AccountScreen.tsx';
import { PlainScreen, titles } from './screens/plain/PlainScreen.tsx';

const AuthScreen = lazyScreen(() => import('./screens/auth/AuthScreen.tsx').then((file) => file.AuthScreen));
const HomeScreen = lazyScreen(() => {
  // The map's code is large. It does not wait until the screen asks for it.
  import('#core/widgets/map/MapSurface.ts').catch(() => {});
  return import('./screens/home/HomeScreen.tsx').then((file) => file.HomeScreen);
});
const HomeListScreen = lazyScreen(() =>
  import('./screens/home/list/HomeListScreen.tsx').then((file) => file.HomeListScreen),
);

const CampaignDetailsScreen = lazyScreen(() =>
  import('./screens/campaign/CampaignDetailsScreen.tsx').then((file) => file.CampaignDetailsScreen),
);

for (const name of Object.keys(titles) as (keyof typeof titles)[])
  registerRoutes({ [name]: (parameters: Parameters) => <PlainScreen name={name} parameters={parameters} /> });

registerRoutes({
  '/intro_screen': () =>
    preferences.get('is_first_time_to_open_app') === false ? <IntroScreen /> : <BeforeIntroScreen />,
  '/AuthScreen': ({ openedPage }) => <AuthScreen openedPage={openedPage === '1' ? 1 : 0} />,
  '/HomeScreen': () => <HomeScreen />,
  '/HomeListScreen': (_, start) => <HomeListScreen start={start} />,
  '/campaign_details_screen': ({ id, campaignId = '', isAfterPublish }, campaign) => (
    <CampaignDetailsScreen campaignId={id ?? campaignId} atHand={campaign} isAfterPublish={isAfterPublish === '1'} />
  ),
  '/BlockedUserScreen': () => <BlockedUserScreen />,
  '/ContactUsScreen': () => <ContactUsScreen />,
  '/TermsConditionsScreen': () => <TermsConditionsScreen />,
  '/AccountScreen': () => <AccountScreen />,
  '/account_screen': () => <AccountScreen />,
});
