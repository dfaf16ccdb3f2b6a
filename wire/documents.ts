// Requests to the document database, as used by both the app and the services.

import { type ErrorCode, type ErrorRow, errorCodes } from './errorCodes.ts';
import type { Stored, StoredMap } from './values.ts';

/** Path of a document, such as "users/abc", or of a collection, such as "users" or "users/abc/clients". */
export type Path = string;

export type Condition =
  | { key: string; is: 'equal' | 'not-equal' | 'array-contains'; value: Stored }
  | { key: string; is: 'less' | 'at-most' | 'greater' | 'at-least'; value: Stored }
  | { key: string; is: 'in'; value: Stored[] };

export type Ordering = { key: string; descending?: boolean };

/** In conditions and orderings, a key can address a value in a nested map: "members.uid". */
export type Query = {
  collection: Path;
  where?: Condition[];
  order?: Ordering[];
  limit?: number;
  /**
   * The results start after this document, usually the last one of the previous page. The array contains the document's
   * value for each key in `order`, optionally followed by its id.
   */
  after?: Stored[];
};

export type FoundDocument = { id: string; path: Path; data: StoredMap };

/** `ArrayUnion`, `ArrayRemoval` and `Increment` change the stored value. They cannot be used inside an array. */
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
export type WriteValue = Stored | ArrayUnion | ArrayRemoval | Increment | WriteMap;
export type WriteMap = { [key: string]: WriteValue };

export type Write =
  /** Creates a document; fails if it exists. */
  | { kind: 'create'; path: Path; data: WriteMap }
  /** Merges the data into the stored map key by key, including nested maps. Creates the document if it is missing. */
  | { kind: 'merge'; path: Path; data: WriteMap }
  /** Replaces the whole document, or creates it. */
  | { kind: 'replace'; path: Path; data: WriteMap }
  /** Replaces the given keys; fails if the document is missing. */
  | { kind: 'update'; path: Path; data: WriteMap }
  /** Deletes a document, but not the documents in its subcollections. */
  | { kind: 'delete'; path: Path };

/** An error as the services send it. */
export type ErrorJson = {
  /** The general code, such as "missing", for older versions of the app that do not know the exact one. */
  code: ErrorCode;
  /** The exact code, such as "document-deleted". Older versions of the services do not send it. */
  reason?: ErrorCode;
  message: string;
};

/** Thrown by the services, and by the app when a request to them fails. */
export class ServiceError extends Error {
  constructor(
    readonly code: ErrorCode,
    message: string,
  ) {
    super(message);
    this.name = 'ServiceError';
  }

  /** Ignores unknown codes, which a newer version of the services may send. */
  static fromJSON({ code, reason, message }: ErrorJson): ServiceError {
    const known = [reason, code].find((one) => one && Object.hasOwn(errorCodes, one));
    return new ServiceError(known ?? 'failed', message);
  }

  toJSON(): ErrorJson {
    return { code: this.generalCode, reason: this.code, message: this.message };
  }

  get generalCode(): ErrorCode {
    const { general }: ErrorRow = errorCodes[this.code];
    return general ?? this.code;
  }
}

/**
 * Whether the error is a ServiceError with one of these codes. General codes also match specific errors: "missing"
 * matches "document-deleted".
 */
export const hasErrorCode = (error: unknown, ...codes: ErrorCode[]) =>
  error instanceof ServiceError && (codes.includes(error.code) || codes.includes(error.generalCode));

/** Whether the app has a text that explains this error. For other errors, it only asks the user to try again. */
export const isExplained = (error: unknown) => error instanceof ServiceError && 'title' in errorCodes[error.code];
