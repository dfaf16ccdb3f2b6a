import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { tr } from '../../localization/tr.ts';
import { navigateTo } from '../../navigation/navigation.ts';
import { UnfilledButton } from '../buttons/UnfilledButton.tsx';
import { EmptyListText } from '../lists/EmptyListText.tsx';
import { DynamicButtonScreen } from './DynamicButtonScreen.tsx';
import { DynamicButtonScreenProvider } from './DynamicButtonScreenProvider.ts';

const Orders = observer(() => {
  const [provider] = useState(() => new DynamicButtonScreenProvider());
  return (
    <DynamicButtonScreen
      title={tr('app_nav_my_orders')}
      provider={provider}
      labels={[tr('pending'), tr('completed')]}
      pages={[
        <EmptyListText key="pending">{tr('no_orders')}</EmptyListText>,
        <EmptyListText key="completed">{tr('no_data_yet')}</EmptyListText>,
      ]}
    />
  );
});

export const WholeScreen = observer(() => (
  <UnfilledButton onClick={() => navigateTo(<Orders />)}>{tr('app_nav_my_orders')}</UnfilledButton>
));
