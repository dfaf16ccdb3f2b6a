import { afterEach, expect, test, vi } from 'vitest';
import { setServicesAddress } from '#platform/address.ts';
import { network } from '#platform/network.ts';
import { servicesForTests } from '#testing/services.ts';
import { GeoPoint } from '#wire/values.ts';
import { SelectLocationFromMapProvider } from './SelectLocationFromMapProvider.ts';

const { address } = await servicesForTests();
afterEach(() => setServicesAddress(address));

const olaya = new GeoPoint(24.7, 46.68);
const jeddah = new GeoPoint(21.5433, 39.1728);
const panel = ({ isLoading, address: shown }: SelectLocationFromMapProvider) => (isLoading ? 'loading' : shown);

test('the address belongs to the place under the pin, even if responses arrive late', async () => {
  const map = new SelectLocationFromMapProvider(olaya);
  const first = map.onCameraIdle();
  expect(panel(map)).toBe('loading');
  await first;
  expect(panel(map)).toContain('الرياض');

  map.onCameraMove({ target: jeddah, zoom: 12 });
  expect(panel(map)).toBeUndefined();
  const second = map.onCameraIdle();
  map.onCameraMove({ target: olaya, zoom: 12 });
  await second;
  expect(panel(map)).toBeUndefined();
  await map.onCameraIdle();
  expect(panel(map)).toContain('الرياض');
});

test('a place can be selected without an address, which is requested again once the network is back', async () => {
  const waiting = vi.spyOn(network, 'onReturn');
  const map = new SelectLocationFromMapProvider(jeddah);
  setServicesAddress('http://127.0.0.1:1');
  await map.onCameraIdle();
  expect(panel(map)).toBeUndefined();
  setServicesAddress(address);
  waiting.mock.lastCall?.[0]();
  await vi.waitFor(() => expect(panel(map)).toContain('جدة'));
  map.dispose();
});
