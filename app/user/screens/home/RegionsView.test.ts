import type { Map as MapLibreMap } from 'maplibre-gl';
import { when } from 'mobx';
import { expect, test } from 'vitest';
import { AppCache } from '#core/data/AppCache.ts';
import { servicesForTests } from '#testing/services.ts';
import { GeoPoint } from '#wire/values.ts';
import { HomeCamera } from './HomeCamera.ts';
import { RegionsView } from './RegionsView.ts';

const { documents } = await servicesForTests();
const [center, fakeCenter] = [new GeoPoint(20, 41), new GeoPoint(21, 42)];

test('a tap on a region closes the regions view and moves the map to the region', async () => {
  AppCache.instance.cacheObject('regions', undefined);
  await documents.write({
    kind: 'replace',
    path: 'regions/region7',
    data: { region_id: 7, name_ar: 'تبوك', center, fake_center: fakeCenter },
  });
  const flights: unknown[] = [];
  const ground = {
    stop() {},
    once: (_: string, arrive: () => void) => arrive(),
    getContainer: () => ({ clientWidth: 390, clientHeight: 700 }),
    getCenter: () => ({ wrap: () => ({ lng: 45, lat: 24 }) }),
    getZoom: () => 5,
    getBearing: () => 0,
    getPitch: () => 0,
    flyTo: ({ center, zoom }: { center: unknown; zoom: number }) => flights.push([center, zoom + 1]),
  };
  const camera = new HomeCamera();
  camera.controller.attach(ground as unknown as MapLibreMap);
  const view = new RegionsView(camera, () => {});

  await view.load();
  const entering = view.show();
  expect([view.isRegionsView, view.regionsButtonEnabled]).toEqual([true, false]);
  await entering;
  expect(view.regionsButtonEnabled).toBe(true);
  view.regionMarkers.find(({ id }) => id === 'marker_7')?.onTap?.();
  expect(view.isRegionsView).toBe(false);
  await when(() => !camera.isMoving);
  expect(flights).toEqual([
    // The whole country.
    [expect.anything(), expect.closeTo(4.7, 1)],
    [[41, 20], 10],
  ]);
  AppCache.instance.cacheObject('regions', undefined);
});
