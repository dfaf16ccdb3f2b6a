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

/**
 * Version of the map data: a hash of the data and of the code that creates the tiles. All URLs of map data contain it,
 * because browsers cache the data permanently.
 */
export const mapVersion = versionedFiles
  .reduce((hash, file) => hash.update(readFileSync(new URL(file, folder))), createHash('sha256'))
  .digest('hex')
  .slice(0, 12);
