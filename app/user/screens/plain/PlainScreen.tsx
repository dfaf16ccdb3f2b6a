// The screens in this folder stand in for those that are not there yet, so that all roads to them can be gone. Each goes
// when the real one comes.

import { observer } from 'mobx-react-lite';
import type { TextKey } from '#core/localization/texts/keys.ts';
import { tr } from '#core/localization/tr.ts';
import type { RouteName } from '#core/navigation/routes.ts';
import type { Screens } from '#core/navigation/tabs.ts';
import nothingYet from '#core/theme/art/states/nothing-yet.svg';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';
import { EmptyListText } from '#core/widgets/lists/EmptyListText.tsx';
import { AppNavigationBar } from '../../bar/AppNavigationBar.tsx';

export const titles = {
  '/messages_screen': 'chat',
  '/campaign_details_screen': 'campaign_details',
  '/order_details_screen': 'order_details',
  '/advertiser_details_screen': 'advertiser_details',
  '/nearest_offer_screen': 'nearest_offer',
  '/SpecialScreen': 'SpecialAdsPrices',
  '/OrderScreen': 'app_nav_my_orders',
  '/my_client_details_screen': 'client_details',
  '/MyCampaignsScreen': 'my_ads',
  '/NotificationsScreen': 'notifications',
  '/ConversationsScreen': 'msgs',
  '/AdsPricesScreen': 'advertising_prices',
  '/SpecialOffersScreen': 'special_offers_title',
  '/NewCampaignTermsScreen': 'app_nav_menu_add_campaign',
  '/NewServiceOrderTypeScreen': 'app_nav_menu_request_service',
  '/NewServiceOrderLocationScreen': 'new_service_order_location_title',
  '/NewCooperationOrderTypeScreen': 'app_nav_menu_request_cooperation',
  '/NewNotarizationOrderTypeScreen': 'app_nav_menu_request_rent_validation',
  '/NewFundingOrderVirtualScreen': 'app_nav_menu_financing_request',
} as const satisfies Partial<Record<RouteName, TextKey>>;

const tabs: Partial<Record<RouteName, Screens>> = {
  '/SpecialOffersScreen': 'offers',
  '/OrderScreen': 'my_orders',
};

export const PlainScreen = observer(function PlainScreen({ name }: { name: keyof typeof titles }) {
  const tab = tabs[name];
  return (
    <BaseScaffold title={tr(titles[name])} footer={tab && <AppNavigationBar screen={tab} />}>
      <EmptyListText picture={nothingYet}>{tr('no_data_yet')}</EmptyListText>
    </BaseScaffold>
  );
});
