import type { Campaign } from '#core/models/Campaign.ts';
import type { PickedPlace } from '#core/screens/location/PlacePickerProvider.ts';
import { PlacePickerScreen } from '#core/screens/location/PlacePickerScreen.tsx';

interface Props {
  campaign: Campaign;
  onNext: () => unknown;
}

/** Where the property is. */
export function NewCampaignLocationScreen({ campaign, onNext }: Props) {
  const { locationPoint, locationName } = campaign;
  const take = (place: PickedPlace) => {
    writePlace(campaign, place);
    onNext();
  };
  return <PlacePickerScreen form="property" location={locationPoint} address={locationName} onPicked={take} />;
}

/** What has no name there loses the one of the former place. */
function writePlace(campaign: Campaign, { location, address, names }: PickedPlace): void {
  campaign.locationName = address;
  campaign.locationPoint = location;
  campaign.searchData = {
    ...campaign.searchData,
    district_ar: names.districtAr ?? null,
    district_en: names.districtEn ?? null,
    region_ar: names.regionAr ?? null,
    region_en: names.regionEn ?? null,
    city_ar: names.cityAr ?? null,
    city_en: names.cityEn ?? null,
    country_ar: names.countryAr ?? null,
    country_en: names.countryEn ?? null,
  };
  campaign.currentPage = 1;
}
