import { expect, test } from 'vitest';
import { GeoPoint } from '#wire/values.ts';
import { mapAppAddress } from './openMap.ts';

test.each([
  ['Al Olaya (north)', { isAndroid: true }, 'geo:24.5,46.25?q=24.5,46.25(Al%20Olaya%20%20north)'],
  ['', { isAndroid: true }, 'geo:24.5,46.25?q=24.5,46.25'],
  ['Home & garden', { isIos: true }, 'https://maps.apple.com/?ll=24.5%2C46.25&q=Home+%26+garden'],
  ['Al Olaya', {}, 'https://www.google.com/maps/search/?api=1&query=24.5%2C46.25'],
])('marks the place "%s" with the right address on %j', (title, phone, address) => {
  expect(mapAppAddress(new GeoPoint(24.5, 46.25), title, phone)).toBe(address);
});
