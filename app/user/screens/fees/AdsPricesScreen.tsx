import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { DynamicButtonScreen } from '#core/widgets/toggles/DynamicButtonScreen.tsx';
import { DynamicButtonScreenProvider } from '#core/widgets/toggles/DynamicButtonScreenProvider.ts';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import { OwnersCommonScreen } from './OwnersCommonScreen.tsx';

/** Fees that owners pay the platform when they sell or let a property. */
export const AdsPricesScreen = observer(function AdsPricesScreen() {
  const pages = useStateObject(() => new DynamicButtonScreenProvider());
  return (
    <DynamicButtonScreen
      title={tr('advertising_prices')}
      provider={pages}
      labels={[tr('selling_fees'), tr('rental_fees')]}
      pages={[
        <OwnersCommonScreen key="selling" docName="selling_fees" />,
        <OwnersCommonScreen key="rental" docName="rental_fees" />,
      ]}
    />
  );
});
