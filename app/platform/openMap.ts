import type { GeoPoint } from '#wire/values.ts';
import { isAndroid, isIos } from './device.ts';
import { openExternal } from './windows.ts';

/** Link that shows the place in the phone's own map app, or on a web map if there is none. */
export const mapAddress = (place: GeoPoint, title = ''): string => mapAppAddress(place, title, { isAndroid, isIos });

/** Must be called within a user gesture. */
export function openMap(place: GeoPoint, title?: string): void {
  openExternal(mapAddress(place, title));
}

export function mapAppAddress(
  { latitude, longitude }: GeoPoint,
  title: string,
  phone: { isAndroid?: boolean; isIos?: boolean },
): string {
  const coordinates = `${latitude},${longitude}`;
  // On Android, the label stands in parentheses, so it cannot contain any.
  const label = title.replace(/[()]/g, ' ').trim();
  if (phone.isAndroid) return `geo:${coordinates}?q=${coordinates}${label && encodeURIComponent(`(${label})`)}`;
  if (phone.isIos)
    return `https://maps.apple.com/?${new URLSearchParams({ ll: coordinates, q: label || coordinates })}`;
  return `https://www.google.com/maps/search/?${new URLSearchParams({ api: '1', query: coordinates })}`;
}
