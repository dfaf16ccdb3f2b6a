import { lenientNumber } from './fields.ts';
import { record } from './record.ts';

/** Prices for notarizing a rent contract, in riyals. A contract type without a price cannot be ordered. */
export class RentContractPrices extends record({
  housing: lenientNumber('residential'),
  commercial: lenientNumber('commercial'),
}) {}
