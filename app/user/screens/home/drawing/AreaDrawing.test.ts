import type { Map as MapLibreMap } from 'maplibre-gl';
import { beforeEach, expect, test } from 'vitest';
import { servicesForTests } from '#testing/services.ts';
import { newId } from '#wire/newId.ts';
import { GeoPoint } from '#wire/values.ts';
import { HomeCamera } from '../HomeCamera.ts';
import { findCampaigns } from '../HomeQuery.ts';
import { AreaDrawing } from './AreaDrawing.ts';

const services = await servicesForTests();

/** Position of the upper left corner of the map, different in each test. On the map, 1000 pixels are one degree. */
let corner: GeoPoint;
const placeAt = (x: number, y: number) => new GeoPoint(corner.latitude - y / 1000, corner.longitude + x / 1000);
const fakeMap = {
  unproject([x, y]: [number, number]) {
    const { latitude: lat, longitude: lng } = placeAt(x, y);
    return { wrap: () => ({ lat, lng }) };
  },
};

let drawing: AreaDrawing;
beforeEach(() => {
  corner = new GeoPoint(-60 + Math.random() * 50, Math.random() * 170);
  const camera = new HomeCamera();
  camera.controller.attach(fakeMap as unknown as MapLibreMap);
  drawing = new AreaDrawing(camera);
});

async function draw(...corners: [x: number, y: number][]): Promise<void> {
  const [first, ...others] = corners.map(([x, y]) => ({ x, y }));
  drawing.startStroke(first as { x: number; y: number });
  drawing.continueStroke(others);
  await drawing.endHandDrawing();
}

const square: [number, number][] = [
  [0, 0],
  [70, 0],
  [70, 70],
  [0, 70],
];

async function publishAt(x: number, y: number): Promise<string> {
  const id = newId();
  const data = { id, area: 100, is_active: true, location_point: placeAt(x, y) };
  await services.documents.write({ kind: 'replace', path: `campaigns/${id}`, data });
  return id;
}

test('finds only advertisements inside the drawn shape, and none in its notch', async () => {
  const [inFoot, inStem] = [await publishAt(100, 130), await publishAt(30, 30)];
  await publishAt(100, 30);
  drawing.drawPolygonArea();
  await draw([0, 0], [60, 0], [60, 60], [60, 100], [130, 100], [130, 160], [60, 160], [0, 160], [0, 90], [0, 20]);
  const { closedArea: areaPolygon = [] } = drawing;
  const { items } = await findCampaigns({}, { areaPolygon, isDrawn: true });
  expect(items.map(({ id }) => id).sort()).toEqual([inFoot, inStem].sort());
  expect(drawing.polygons.map(({ points }) => points)).toEqual([areaPolygon]);
});

test('discards a dot, and draws the next stroke', async () => {
  drawing.drawPolygonArea();
  await draw([50, 50], [51, 50], [51, 52]);
  expect([drawing.state, drawing.stroke, drawing.polygons]).toEqual(['ready', [], []]);
  await draw(...square);
  expect([drawing.state, drawing.closedArea?.length]).toEqual(['closed', 4]);
});

test('the button removes the shape, and another tap starts a new one', async () => {
  drawing.drawPolygonArea();
  await draw(...square);
  drawing.drawPolygonArea();
  expect([drawing.state, drawing.closedArea, drawing.polygons]).toEqual(['off', undefined, []]);
  drawing.drawPolygonArea();
  expect(drawing.state).toBe('ready');
});

test('a shape that is finished only after the button has ended drawing is discarded', async () => {
  drawing.drawPolygonArea();
  const drawn = draw(...square);
  drawing.drawPolygonArea();
  await drawn;
  expect([drawing.state, drawing.closedArea]).toEqual(['off', undefined]);
});
