import { createHash } from 'node:crypto';
import { readdirSync, readFileSync } from 'node:fs';
import { cutGround } from './ground.ts';
import { cutStreets } from './streets.ts';
import type { Cut } from './tiles.ts';

const cutters = { ground: cutGround, streets: cutStreets };
export type Tileset = keyof typeof cutters;
export const tilesets = Object.keys(cutters) as Tileset[];

const cut = new Map<Tileset, Cut>();

/** The data is large, so it is cut when the first tile is asked for. */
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

/** Stands in all addresses, since phones keep what they have loaded. It changes with the data and with how it is cut. */
export const mapVersion = sources
  .reduce((hash, file) => hash.update(readFileSync(new URL(file, folder))), createHash('sha256'))
  .digest('hex')
  .slice(0, 12);
