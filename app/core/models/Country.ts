import type { StoredMap } from '#wire/values.ts';
import { text } from './fields.ts';
import { record } from './record.ts';

/** A country to choose as nationality or for the dial code of a phone number. */
export class Country extends record({
  name: text('name'),
  /** Two-letter country code, such as "SA". */
  code: text('code'),
  /** For example "+966". */
  dialCode: text('dial_code'),
}) {
  get flagUri(): string | undefined {
    return this.code && `flags/${this.code.toLowerCase()}.png`;
  }

  override toMap(): StoredMap {
    return { ...super.toMap(), flagUri: this.flagUri ?? null };
  }
}
