import { observer } from 'mobx-react-lite';
import type { Campaign } from '#core/models/Campaign.ts';
import type { PickedPlace } from '#core/screens/location/PlacePickerProvider.ts';
import { PlacePickerScreen } from '#core/screens/location/PlacePickerScreen.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import { NewCampaignLocationScreenProvider } from './NewCampaignLocationScreenProvider.ts';

interface Props {
  campaign: Campaign;
  onNext: () => unknown;
}

/** Lets the user pick the location of the property. */
export const NewCampaignLocationScreen = observer(function NewCampaignLocationScreen({ campaign, onNext }: Props) {
  const step = useStateObject(() => new NewCampaignLocationScreenProvider(campaign));
  const confirmPlace = (place: PickedPlace) => {
    step.write(place);
    onNext();
  };
  return (
    <PlacePickerScreen
      key={step.laterChanges}
      form="property"
      location={campaign.locationPoint}
      address={campaign.placeName}
      onPicked={confirmPlace}
    />
  );
});
