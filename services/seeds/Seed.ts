import type { Path } from '#wire/documents.ts';
import type { StoredMap, Timestamp } from '#wire/values.ts';
import type { Documents } from '../Services.ts';

/** The documents that a new marketplace begins with, one seed for each family of collections. */
export type Seed = {
  /** Stays as it is: what was once seeded under a name is never seeded again. */
  name: string;
  documents(help: SeedHelp): Promise<Record<Path, StoredMap>>;
};

export type SeedHelp = {
  /** Where the app answers. */
  address: string;
  /**
   * The address of a picture in `services/seeds/pictures/`, such as "people/man-01.svg", or of one of the house's own
   * drawings: "art/services/photography.svg".
   */
  picture(name: string): Promise<string>;
  /** What an earlier seed has stored. */
  read: Documents['read'];
  /** A moment counted from the start that seeds; days ahead are negative. */
  daysAgo(days: number): Timestamp;
};
