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
const panelText = ({ isLoading, address: shown }: SelectLocationFromMapProvider) => (isLoading ? 'loading' : shown);

test('the address belongs to the place under the pin, even if responses arrive late', async () => {
  const map = new SelectLocationFromMapProvider(olaya);
  const first = map.onCameraIdle();
  expect(panelText(map)).toBe('loading');
  await first;
  expect(panelText(map)).toContain('الرياض');

  map.onCameraMove({ target: jeddah, zoom: 12 });
  expect(panelText(map)).toBeUndefined();
  const second = map.onCameraIdle();
  map.onCameraMove({ target: olaya, zoom: 12 });
  await second;
  expect(panelText(map)).toBeUndefined();
  await map.onCameraIdle();
  expect(panelText(map)).toContain('الرياض');
});

test('a place can be selected without an address, which is requested again once the network is back', async () => {
  const onReachableAgain = vi.spyOn(network, 'onReachableAgain');
  const map = new SelectLocationFromMapProvider(jeddah);
  setServicesAddress('http://127.0.0.1:1');
  await map.onCameraIdle();
  expect(panelText(map)).toBeUndefined();
  setServicesAddress(address);
  onReachableAgain.mock.lastCall?.[0]();
  await vi.waitFor(() => expect(panelText(map)).toContain('جدة'));
  map.dispose();
});
