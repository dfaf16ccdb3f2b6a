import { text } from './fields.ts';
import { record } from './record.ts';

/** A category's commission for one type of deal. */
export class Commission extends record({
  /** "sales", or the payment period of a rental, such as "yearly". */
  key: text('key'),
  /** "percentage" if the value is a percentage of the price, "fixed" if it is an amount in riyals. */
  type: text('type'),
  value: text('value'),
}) {}
