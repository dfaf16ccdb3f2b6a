import { lazyScreen } from '#core/navigation/lazyScreen.tsx';
import { navigateTo } from '#core/navigation/navigation.ts';
import type { PickedPlace } from '#core/screens/location/PlacePickerProvider.ts';

const AdsWithUsLocationScreen = lazyScreen(() =>
  import('#core/screens/location/PlacePickerScreen.tsx').then((file) => file.PlacePickerScreen),
);

/** Lets the user choose the location of an ad. Returns undefined if they go back without choosing one. */
export function pickAdPlace(currentPlace: PickedPlace | undefined): Promise<PickedPlace | undefined> {
  const { location, address } = currentPlace ?? {};
  return navigateTo<PickedPlace>(<AdsWithUsLocationScreen form="sponsoredAd" location={location} address={address} />)
    .result;
}
