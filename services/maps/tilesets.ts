import { createHash } from 'node:crypto';
import { readdirSync, readFileSync } from 'node:fs';
import { cutGround } from './ground.ts';
import { cutStreets } from './streets.ts';
import type { Cut } from './tiles.ts';

const cutters = { ground: cutGround, streets: cutStreets };
export type Tileset = keyof typeof cutters;
export const tilesets = Object.keys(cutters) as Tileset[];

const cut = new Map<Tileset, Cut>();

/** Returns a tile. The data of a tileset is large and is only processed when its first tile is requested. */
export function tileOf(tileset: Tileset, zoom: number, x: number, y: number): Uint8Array {
  const tile = cut.get(tileset) ?? cutters[tileset]();
  cut.set(tileset, tile);
  return tile(zoom, x, y);
}

const folder = new URL('./', import.meta.url);
const sources = [
  'tiles.ts',
  'ground.ts',
  'streets.ts',
  ...readdirSync(new URL('geo', folder)).map((file) => `geo/${file}`),
];

/**
 * Part of all URLs of map data, because browsers cache it permanently. Changes with the data and with the code that
 * creates the tiles.
 */
export const mapVersion = sources
  .reduce((hash, file) => hash.update(readFileSync(new URL(file, folder))), createHash('sha256'))
  .digest('hex')
  .slice(0, 12);
