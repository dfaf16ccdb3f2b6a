// Screens that the account tab opens. The code of each screen is loaded when the user opens it for the first time.

import { lazyScreen } from '#core/navigation/lazyScreen.tsx';

export const MyFavouritesScreen = lazyScreen(() =>
  import('./favourites/MyFavouritesScreen.tsx').then((file) => file.MyFavouritesScreen),
);
export const PaidAdsScreen = lazyScreen(() =>
  import('./sponsoredAds/PaidAdsScreen.tsx').then((file) => file.PaidAdsScreen),
);
export const RatingsScreen = lazyScreen(() =>
  import('../ratings/RatingsScreen.tsx').then((file) => file.RatingsScreen),
);
export const SettingsScreen = lazyScreen(() => import('./SettingsScreen.tsx').then((file) => file.SettingsScreen));
export const MyInfoScreen = lazyScreen(() =>
  import('./information/MyInfoScreen.tsx').then((file) => file.MyInfoScreen),
);
