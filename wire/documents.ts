// What can be asked of the document database, as the app and the services' own code both say it.

import type { Stored, StoredMap } from './values.ts';

/** "users/abc" names a document, "users" or "users/abc/clients" a collection. */
export type Path = string;

export type Condition =
  | { key: string; is: 'equal' | 'not-equal' | 'array-contains'; value: Stored }
  | { key: string; is: 'less' | 'at-most' | 'greater' | 'at-least'; value: Stored }
  | { key: string; is: 'in'; value: Stored[] };

export type Ordering = { key: string; descending?: boolean };

/** A key may reach into nested maps with dots: "members.uid". */
export type Query = {
  collection: Path;
  where?: Condition[];
  order?: Ordering[];
  limit?: number;
  /** One value for each ordering, or all of them and the id of the last document read. */
  after?: Stored[];
};

export type FoundDocument = { id: string; path: Path; data: StoredMap };

/** Values that the database works out while it writes. Only at the top of a written map, or in its nested maps. */
export class ArrayUnion {
  constructor(readonly values: Stored[]) {}
}
export class ArrayRemoval {
  constructor(readonly values: Stored[]) {}
}
export class Increment {
  constructor(readonly by: number) {
    if (!Number.isFinite(by)) throw new RangeError('Only a finite number can be added.');
  }
}
export type Written = Stored | ArrayUnion | ArrayRemoval | Increment | WrittenMap;
export type WrittenMap = { [key: string]: Written };

export type Write =
  /** Makes a new document; fails where one stands. */
  | { kind: 'create'; path: Path; data: WrittenMap }
  /** Merges key by key into the stored map, nested maps too; makes a missing document. */
  | { kind: 'merge'; path: Path; data: WrittenMap }
  /** Puts the map in the place of the whole document. */
  | { kind: 'replace'; path: Path; data: WrittenMap }
  /** Replaces the named keys; fails when the document is missing. */
  | { kind: 'update'; path: Path; data: WrittenMap }
  /** Documents below it stay. */
  | { kind: 'delete'; path: Path };

export type ErrorCode =
  | 'refused' // the rules say no
  | 'missing' // an update of a document that does not exist
  | 'exists' // a new document where one stands already
  | 'invalid' // a path, value or query that makes no sense
  | 'signed-out' // a forged or expired token
  | 'paid' // nobody pays for the same thing again
  | 'deleted' // nor for what is gone
  | 'repriced' // nor another sum than it costs by now
  | 'too-large'
  | 'too-long' // what somebody has written: they can shorten it
  | 'offline' // the services cannot be reached
  | 'failed'; // anything else

/** The one error of every hosted service, on both sides of the network. */
export class ServiceError extends Error {
  constructor(
    readonly code: ErrorCode,
    message: string,
  ) {
    super(message);
    this.name = 'ServiceError';
  }
}

/** Whether a service has failed for one of these reasons. */
export const failedAs = (error: unknown, ...codes: ErrorCode[]) =>
  error instanceof ServiceError && codes.includes(error.code);
