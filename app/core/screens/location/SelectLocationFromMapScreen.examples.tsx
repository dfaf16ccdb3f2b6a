import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { GeoPoint } from '#wire/values.ts';
import { tr } from '../../localization/tr.ts';
import { navigateTo } from '../../navigation/navigation.ts';
import { UnfilledButton } from '../../widgets/buttons/UnfilledButton.tsx';
import { type SelectedLocation, SelectLocationFromMapScreen } from './SelectLocationFromMapScreen.tsx';

export const WholeScreen = observer(() => {
  const [selected, setSelected] = useState<SelectedLocation>();
  const screen = <SelectLocationFromMapScreen initialLocation={new GeoPoint(24.7743, 46.7386)} />;
  return (
    <>
      <UnfilledButton onClick={async () => setSelected(await navigateTo<SelectedLocation>(screen).result)}>
        {tr('location')}
      </UnfilledButton>
      {selected && (
        <p>
          {selected.location.latitude}, {selected.location.longitude}
          <br />
          {selected.address}
        </p>
      )}
    </>
  );
});
