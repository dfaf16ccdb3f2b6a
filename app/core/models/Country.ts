import type { StoredMap } from '#wire/values.ts';
import { text } from './fields.ts';
import { record } from './record.ts';

/** A country as people pick it for their nationality or their phone number. */
export class Country extends record({
  name: text('name'),
  /** Two letters, such as "SA". */
  code: text('code'),
  /** Such as "+966". */
  dialCode: text('dial_code'),
}) {
  get flagUri(): string | undefined {
    return this.code && `flags/${this.code.toLowerCase()}.png`;
  }

  override toMap(): StoredMap {
    return { ...super.toMap(), flagUri: this.flagUri ?? null };
  }
}
