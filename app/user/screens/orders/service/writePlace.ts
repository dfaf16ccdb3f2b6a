import { isArabic } from '#core/localization/language.ts';
import type { ServiceOrder } from '#core/models/ServiceOrder.ts';
import type { PickedPlace } from '#core/screens/location/PlacePickerProvider.ts';
import { isSamePlace } from '../isSamePlace.ts';

/** A new place brings its own address and city. For the same one, what the person has corrected stays. */
export function writePlace(order: ServiceOrder, { location, address, names }: PickedPlace): void {
  const city = isArabic() ? names.cityAr : names.cityEn;
  if (isSamePlace(order.locationPoint, location)) {
    order.locationName ||= address;
    order.city ||= city;
  } else Object.assign(order, { locationPoint: location, locationName: address, city });
}
