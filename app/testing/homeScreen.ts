// The home screen with a fake map, for tests.

import type { Map as MapLibreMap } from 'maplibre-gl';
import { observable, runInAction, when } from 'mobx';
import { afterAll, afterEach, beforeAll, beforeEach, expect, type MockInstance, vi } from 'vitest';
import { AppCache } from '#core/data/AppCache.ts';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import { defaultCameraPosition } from '#core/widgets/map/defaultCameraPosition.ts';
import type { MapCamera } from '#core/widgets/map/mapTypes.ts';
import { setServicesAddress } from '#platform/address.ts';
import { HomeScreenProvider } from '#user/screens/home/HomeScreenProvider.ts';
import { newId } from '#wire/newId.ts';
import { GeoPoint, type StoredMap } from '#wire/values.ts';
import { servicesForTests } from './services.ts';

const services = await servicesForTests();

/** Fake map with the functions that `HomeCamera` uses. All camera moves end immediately. */
class FakeMap {
  camera = defaultCameraPosition;
  /** Distances from the centre of the map to its edges, in degrees. */
  halfWidth = 0.05;
  halfHeight = 0.05;
  private moveEndListeners: (() => void)[] = [];

  constructor(private readonly home: HomeScreenProvider) {
    home.camera.controller.attach(this as unknown as MapLibreMap);
  }

  getCenter = () => this.placeOf(0, 0);
  getBounds = () => ({
    getSouthWest: () => this.placeOf(-this.halfHeight, -this.halfWidth),
    getNorthEast: () => this.placeOf(this.halfHeight, this.halfWidth),
  });
  getZoom = () => this.camera.zoom - 1;
  getBearing = () => 0;
  getPitch = () => 0;
  /** One degree is a million pixels, so the panels cover almost nothing of the map. */
  getContainer = () => ({ clientWidth: 1e5, clientHeight: 1e5 });
  project = ([, latitude]: [number, number]) => ({ y: 5e4 - (latitude - this.camera.target.latitude) * 1e6 });
  panBy = ([, down]: [number, number]) =>
    this.move(
      { ...this.camera, target: new GeoPoint(this.camera.target.latitude - down / 1e6, this.camera.target.longitude) },
      'app',
    );
  stop = () => {};
  once = (_: 'moveend', onMoveEnd: () => void) => this.moveEndListeners.push(onMoveEnd);

  flyTo({ center: [longitude, latitude], zoom }: { center: [number, number]; zoom: number }) {
    this.move({ target: new GeoPoint(latitude, longitude), zoom: zoom + 1 }, 'app');
  }

  /** Moves the map as if the user had dragged it. */
  pan(target: GeoPoint) {
    this.move({ ...this.camera, target }, 'user');
  }

  private move(camera: MapCamera, by: 'app' | 'user') {
    this.home.camera.onCameraMoveStarted(by);
    this.camera = camera;
    this.home.camera.onCameraMove(camera);
    this.home.camera.onCameraIdle();
    for (const notify of this.moveEndListeners.splice(0)) notify();
  }

  private placeOf(up: number, right: number) {
    const { latitude, longitude } = this.camera.target;
    const place = { lat: latitude + up, lng: longitude + right };
    return { ...place, wrap: () => place };
  }
}

const screen = observable({ isCovered: false });
export let home: HomeScreenProvider;
export let map: FakeMap;

export const originalFetch = globalThis.fetch;
export let fetchSpy: MockInstance<typeof fetch>;

/** Creates a new home screen before each test of the calling file. */
export function setUpHome(): void {
  beforeAll(() => {
    fetchSpy = vi.spyOn(globalThis, 'fetch');
  });
  afterAll(() => fetchSpy.mockRestore());
  beforeEach(() => {
    setCovered(false);
    createHome();
    countLoads();
  });
  afterEach(() => {
    setServicesAddress(services.address);
    home.dispose();
    AppCache.instance.cacheObject('regions', undefined);
    SettingsProvider.instance.setAppUser(undefined);
  });
}

export function createHome(): void {
  home = new HomeScreenProvider(screen);
  map = new FakeMap(home);
}

/** Returns how many searches for advertisements the app has sent since the last call. */
export const countLoads = () => {
  const searches = fetchSpy.mock.calls.filter(([address]) => String(address).includes('/search/listings'));
  fetchSpy.mockClear();
  return searches.length;
};

/** A random place, so that tests do not find each other's advertisements. */
export const randomPlace = () => new GeoPoint(-70 + Math.random() * 60, Math.random() * 170);
/** Near Hail, which has a district called "station" (المحطة). */
export const nearHail = new GeoPoint(28.2, 41.2);
/** Allows a small difference, because the camera compensates for the panels that cover the map. */
export const closeTo = ({ latitude, longitude }: GeoPoint) =>
  expect.objectContaining({ latitude: expect.closeTo(latitude, 3), longitude: expect.closeTo(longitude, 3) });
export const randomPhoneNumber = () => `+9665${String(Math.random()).slice(2, 10)}`;

export async function publish(place: GeoPoint, data: StoredMap = {}): Promise<string> {
  const id = newId();
  const campaign = { id, area: 100, is_active: true, location_point: place, ...data };
  await services.documents.write({ kind: 'replace', path: `campaigns/${id}`, data: campaign });
  return id;
}

export const shown = async () => {
  await when(() => !home.inView.isLoading);
  return home.inView.loaded.items.map(({ id }) => id);
};

export const tapMarker = (id: string | undefined) => home.markers.find((marker) => marker.id === id)?.onTap?.();
export const colorOf = (id: string) => home.markers.find((marker) => marker.id === id)?.picture.key.split('|')[1];

export const setCovered = (isCovered: boolean) =>
  runInAction(() => {
    screen.isCovered = isCovered;
  });

export const drawArea = (userPolygonPoints: GeoPoint[]) =>
  runInAction(() => {
    Object.assign(home.drawing, { state: 'closed', userPolygonPoints });
  });

export async function openAt(place: GeoPoint) {
  home.start();
  await shown();
  map.pan(place);
  await shown();
  countLoads();
}
