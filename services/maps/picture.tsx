// Draws a static map with a pin in the middle, for example for a chat message. It shows the streets around the place,
// or the districts if no streets are known. The map is an SVG, so that it is sharp on every screen. The font is
// embedded, because an SVG in an `img` element cannot use the fonts of the page.

import { readFileSync } from 'node:fs';
import type { FeatureCollection, LineString, MultiPolygon, Position } from 'geojson';
import { renderToStaticMarkup } from 'react-dom/server';
import { brand } from '#wire/brand.ts';
import { looks } from './looks.ts';
import { placeAt } from './placeAt.ts';
import { districts, geoFile, type Language, nameOf, type Point, roads } from './places.ts';
import { hasStreets, readStreets } from './streets.ts';

/** Width of the whole world in pixels. At this scale, a static map shows a few kilometres. */
const worldSize = 256 * 2 ** 13.5;
/**
 * Magnification of the static maps that show streets. Without it, the lines of neighbouring streets would overlap. With
 * twice the magnification, about a third of these maps would show an area without any street.
 */
const streetMagnification = 2 ** 3;
/** Width in pixels at which text and pin have their normal size. They are larger on wider maps. */
const normalWidth = 250;
const pinPath = 'M0 0C-3-9-11-12-11-21a11 11 0 1 1 22 0C11-12 3-9 0 0Z';

const colours = looks.plain;

type Pixel = [x: number, y: number];
type Size = { width: number; height: number };

/**
 * If `zoom` is above 14 and the streets around `center` are known, the map shows these streets. In all other cases, it
 * shows the districts. `zoom` is a zoom level as in other map services.
 */
export function drawPicture(center: Point, { width, height }: Size, zoom: number, language: Language): string {
  const [x, y] = toPixel(center);
  const isClose = zoom > 14 && hasStreets([[center[1], center[0]]]);
  const magnification = isClose ? streetMagnification : 1;
  const [halfWidth, halfHeight] = [width / 2 / magnification, height / 2 / magnification];
  const frame: Frame = { left: x - halfWidth, right: x + halfWidth, top: y - halfHeight, bottom: y + halfHeight };
  const inPicture = ([pointX, pointY]: Pixel): Pixel => [
    (pointX - frame.left) * magnification,
    (pointY - frame.top) * magnification,
  ];
  const path = (line: Pixel[]) =>
    `M${line
      .map((pixel) => inPicture(pixel).map((length) => length.toFixed(1)))
      .map((pixel) => pixel.join(' '))
      .join('L')}`;
  const scale = Math.max(width / normalWidth, 1);

  const visibleDistricts = districtShapes.filter(({ line }) => overlapsFrame(line, frame));
  const visibleRoads = isClose ? [] : roadShapes.filter(({ line }) => overlapsFrame(line, frame));
  const visibleStreets = isClose ? readStreetShapes().filter(({ line }) => overlapsFrame(line, frame)) : [];
  const seas = readSeaShapes().map((line) => clipToFrame(line, frame));
  const placeAtCenter = placeAt(center);
  const pinnedPlace = placeAtCenter && (placeAtCenter.district ?? placeAtCenter.city);
  /** Whether a name at this point fits into the picture and does not overlap the pin and its name. */
  const hasRoom = (pixel: Pixel) => {
    const [nameX, nameY] = inPicture(pixel);
    const [across, down] = [Math.abs(nameX - width / 2), Math.abs(nameY - height / 2)];
    return (
      across < width / 2 - 40 * scale && down < height / 2 - 10 * scale && (across > 70 * scale || down > 45 * scale)
    );
  };

  return renderToStaticMarkup(
    <svg xmlns="http://www.w3.org/2000/svg" width={width} height={height}>
      <title>{pinnedPlace && nameOf(pinnedPlace, language)}</title>
      <style>{fontOf(language)}</style>
      <rect width="100%" height="100%" fill={colours.land} />
      {visibleDistricts.map(({ line, place, tone }) => (
        <path key={place.center.join()} d={path(line)} fill={colours.districts[tone]} stroke={colours.districtLine} />
      ))}
      <path
        d={seas
          .filter((line) => line.length > 0)
          .map(path)
          .join('')}
        fill={colours.sea}
        fillRule="evenodd"
      />
      {[colours.roadEdge, colours.road].map((colour, index) => (
        <g key={colour} fill="none" stroke={colour} strokeLinecap="round" strokeLinejoin="round">
          <path d={visibleRoads.map(({ line }) => path(line)).join('')} strokeWidth={6 - 2 * index} />
          {Object.entries(streetWidths).map(([kind, lanes]) => (
            <path
              key={kind}
              d={visibleStreets
                .filter((street) => street.kind === kind)
                .map(({ line }) => path(line))
                .join('')}
              strokeWidth={(lanes - 1.6 * index) * scale}
            />
          ))}
        </g>
      ))}
      <g
        fontFamily="Tajawal"
        fontSize={12 * scale}
        textAnchor="middle"
        fill={colours.text}
        stroke={colours.halo}
        strokeWidth={3 * scale}
        paintOrder="stroke"
      >
        {visibleDistricts
          .filter(({ place, middle }) => place !== pinnedPlace && hasRoom(middle))
          .map(({ place, middle }) => (
            <text key={place.center.join()} x={inPicture(middle)[0]} y={inPicture(middle)[1]}>
              {nameOf(place, language)}
            </text>
          ))}
        {pinnedPlace && (
          <text x={width / 2} y={height / 2 + 18 * scale}>
            {nameOf(pinnedPlace, language)}
          </text>
        )}
      </g>
      <g transform={`translate(${width / 2} ${height / 2}) scale(${scale})`}>
        <path d={pinPath} fill={brand.deep} />
        <circle cy="-21" r="4" fill="white" />
      </g>
    </svg>,
  );
}

type Frame = { left: number; right: number; top: number; bottom: number };

function toPixel([latitude, longitude]: Point): Pixel {
  const north = Math.asinh(Math.tan((latitude * Math.PI) / 180)) / Math.PI;
  return [((longitude + 180) / 360) * worldSize, ((1 - north) / 2) * worldSize];
}

const positionToPixel = ([longitude, latitude]: Position) => toPixel([latitude, longitude] as Point);

const districtShapes = districts.map((place, index) => ({
  place,
  line: [...place.boundary, ...place.boundary.slice(0, 1)].map(toPixel),
  middle: toPixel(place.center),
  tone: index % colours.districts.length,
}));
const roadShapes = roads.map((road) => ({ line: road.geometry.coordinates.map(positionToPixel) }));

/** In pixels, on a map that is `normalWidth` wide. */
const streetWidths: Record<string, number> = { ramp: 4, lane: 6, street: 8, main: 10, highway: 12 };

type Street = { kind: string; line: Pixel[] };
let cachedStreets: Street[] | undefined;
function readStreetShapes(): Street[] {
  cachedStreets ??= readStreets().flatMap(({ geometry, properties }) => {
    const kind = `${properties?.class}`;
    return kind in streetWidths ? [{ kind, line: (geometry as LineString).coordinates.map(positionToPixel) }] : [];
  });
  return cachedStreets;
}

let cachedSeas: Pixel[][] | undefined;
function readSeaShapes(): Pixel[][] {
  if (!cachedSeas) {
    const { features } = JSON.parse(geoFile('world.geojson').toString()) as FeatureCollection<MultiPolygon>;
    const sea = features.find(({ properties }) => properties?.kind === 'sea');
    cachedSeas = sea?.geometry.coordinates.flat().map((ring) => ring.map(positionToPixel)) ?? [];
  }
  return cachedSeas;
}

function overlapsFrame(line: Pixel[], { left, right, top, bottom }: Frame): boolean {
  const xs = line.map(([x]) => x);
  const ys = line.map(([, y]) => y);
  return Math.max(...xs) > left && Math.min(...xs) < right && Math.max(...ys) > top && Math.min(...ys) < bottom;
}

/** Cuts off the parts of a polygon outside the frame, because the outlines of the seas would make the SVG huge. */
function clipToFrame(ring: Pixel[], { left, right, top, bottom }: Frame): Pixel[] {
  const sides: [axis: 0 | 1, limit: number, sign: 1 | -1][] = [
    [0, left, 1],
    [0, right, -1],
    [1, top, 1],
    [1, bottom, -1],
  ];
  return sides.reduce((rest, [axis, limit, sign]) => {
    const depth = (pixel: Pixel) => (pixel[axis] - limit) * sign;
    return rest.flatMap((pixel, index) => {
      const last = rest.at(index - 1) as Pixel;
      const [before, after] = [depth(last), depth(pixel)];
      const along = before / (before - after);
      const crossing: Pixel = [last[0] + along * (pixel[0] - last[0]), last[1] + along * (pixel[1] - last[1])];
      return [...(before > 0 !== after > 0 ? [crossing] : []), ...(after > 0 ? [pixel] : [])];
    });
  }, ring);
}

function fontOf(language: Language): string {
  const letters = language === 'ar' ? 'arabic' : 'latin';
  const file = new URL(`../../app/core/theme/fonts/tajawal-${letters}-500.woff2`, import.meta.url);
  return `@font-face{font-family:Tajawal;src:url(data:font/woff2;base64,${readFileSync(file, 'base64')})}`;
}
