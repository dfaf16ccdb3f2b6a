import { createHash } from 'node:crypto';
import { readdirSync, readFileSync } from 'node:fs';
import { createGroundEncoder } from './ground.ts';
import { createStreetsEncoder } from './streets.ts';
import type { TileEncoder } from './tiles.ts';

const encoderFactories = { ground: createGroundEncoder, streets: createStreetsEncoder };
export type Tileset = keyof typeof encoderFactories;
export const tilesets = Object.keys(encoderFactories) as Tileset[];

const encoders = new Map<Tileset, TileEncoder>();

/** Returns a tile. The data of a tileset is large and is only processed when its first tile is requested. */
export function tileOf(tileset: Tileset, zoom: number, x: number, y: number): Uint8Array {
  const encodeTile = encoders.get(tileset) ?? encoderFactories[tileset]();
  encoders.set(tileset, encodeTile);
  return encodeTile(zoom, x, y);
}

const folder = new URL('./', import.meta.url);
const versionedFiles = [
  'tiles.ts',
  'ground.ts',
  'streets.ts',
  ...readdirSync(new URL('geo', folder)).map((file) => `geo/${file}`),
];

/** Hash of the map data and the code for the tiles. Part of all map URLs, because browsers cache them permanently. */
export const mapVersion = versionedFiles
  .reduce((hash, file) => hash.update(readFileSync(new URL(file, folder))), createHash('sha256'))
  .digest('hex')
  .slice(0, 12);
