import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { GeoPoint } from '#wire/values.ts';
import { tr } from '../../localization/tr.ts';
import { navigateTo } from '../../navigation/navigation.ts';
import { UnfilledButton } from '../../widgets/buttons/UnfilledButton.tsx';
import type { PickedPlace } from './PlacePickerProvider.ts';
import { PlacePickerScreen } from './PlacePickerScreen.tsx';
import { pickerSettings } from './pickerSettings.ts';

/** Opens the picker. When opened again, it starts with the place picked before. */
const example = (form: keyof typeof pickerSettings, given?: Pick<PickedPlace, 'location' | 'address'>) =>
  observer(() => {
    const [picked, setPicked] = useState(given);
    const open = async () => {
      const screen = <PlacePickerScreen form={form} {...picked} />;
      setPicked((await navigateTo<PickedPlace>(screen).result) ?? picked);
    };
    return (
      <>
        <UnfilledButton onClick={open}>{tr(pickerSettings[form].title)}</UnfilledButton>
        {picked && (
          <p>
            {picked.address}
            <br />
            <bdi>
              {picked.location.latitude}, {picked.location.longitude}
            </bdi>
          </p>
        )}
      </>
    );
  });

export const Property = example('property');
export const ServiceOrder = example('serviceOrder', {
  location: new GeoPoint(24.8767729, 46.6691357),
  address: 'النرجس، الرياض',
});
export const CooperationOrder = example('cooperationOrder');
export const SponsoredAd = example('sponsoredAd');
