import { isArabic } from '#core/localization/language.ts';
import type { ServiceOrder } from '#core/models/ServiceOrder.ts';
import type { PickedPlace } from '#core/screens/location/PlacePickerProvider.ts';
import { isSamePlace } from '../isSamePlace.ts';

/** Writes the picked location to the order. If the place has not changed, keeps the user's edits to the address. */
export function applyPlace(order: ServiceOrder, { location, address, names }: PickedPlace): void {
  const isSame = address === order.foundAddress || isSamePlace(order.locationPoint, location);
  Object.assign(order, {
    locationPoint: location,
    foundAddress: address,
    locationName: (isSame && order.locationName) || address,
    city: (isSame && order.city) || (isArabic() ? names.cityAr : names.cityEn),
  });
}
