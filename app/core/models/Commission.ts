import { text } from './fields.ts';
import { record } from './record.ts';

/** What a category charges for one kind of deal. */
export class Commission extends record({
  /** "sales" for a sale, the rent type's name for a rent. */
  key: text('key'),
  /** "percentage" of the price, or "fixed" in rials. */
  type: text('type'),
  value: text('value'),
}) {}
