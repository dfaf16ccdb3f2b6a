import type { Path } from '#wire/documents.ts';
import type { StoredMap, Timestamp } from '#wire/values.ts';
import type { Documents } from '../Services.ts';

/** Sample documents for a new marketplace, from one or a few related collections. */
export type Seed = {
  /** Must never change: a seed whose name is already stored is skipped. */
  name: string;
  documents(context: SeedContext): Promise<Record<Path, StoredMap>>;
};

export type SeedContext = {
  /** Base URL of the app. */
  address: string;
  /**
   * Stores a picture and returns its URL. The name is that of a file in `services/seeds/pictures/`, such as
   * "people/man-01.svg", or in the app's theme, such as "art/services/photography.svg".
   */
  picture(name: string): Promise<string>;
  /** Reads documents of earlier seeds. */
  read: Documents['read'];
  /** The time this many days before seeding. Negative numbers are in the future. */
  daysAgo(days: number): Timestamp;
};
