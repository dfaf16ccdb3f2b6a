// The screens in this folder stand in for those that are not there yet, so that all roads to them can be gone. Each goes
// when the real one comes.

import { observer } from 'mobx-react-lite';
import type { TextKey } from '#core/localization/texts/keys.ts';
import { tr } from '#core/localization/tr.ts';
import type { Parameters, RouteName } from '#core/navigation/routes.ts';
import type { Screens } from '#core/navigation/tabs.ts';
import nothingYet from '#core/theme/art/states/nothing-yet.svg';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';
import { EmptyListText } from '#core/widgets/lists/EmptyListText.tsx';
import { AppNavigationBar } from '../../bar/AppNavigationBar.tsx';

const titles: Partial<Record<RouteName, TextKey>> = {
  '/SpecialScreen': 'SpecialAdsPrices',
  '/my_client_details_screen': 'client_details',
  '/AdsPricesScreen': 'advertising_prices',
  '/FollowersScreen': 'my_clients',
  '/QeshBlogScreen': 'kpf_blog',
  '/SpecialOffersScreen': 'special_offers_title',
  '/NewCampaignDynamicDetailsScreen': 'building_details',
  '/MarketForPropertyScreen': 'Property market',
};

const tabs: Partial<Record<RouteName, Screens>> = {
  '/SpecialOffersScreen': 'offers',
};

interface Props {
  name: RouteName;
  parameters: Parameters;
}

export const PlainScreen = observer(function PlainScreen({ name, parameters }: Props) {
  const title = titles[name];
  const tab = tabs[name];
  const whatOpenedIt = import.meta.env.DEV && (
    <code dir="ltr">
      {name} {JSON.stringify(parameters)}
    </code>
  );
  return (
    <BaseScaffold title={title ? tr(title) : ''} footer={tab && <AppNavigationBar screen={tab} />}>
      <EmptyListText picture={nothingYet} action={whatOpenedIt}>
        {tr('no_data_yet')}
      </EmptyListText>
    </BaseScaffold>
  );
});
