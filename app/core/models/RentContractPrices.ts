import { lenientNumber } from './fields.ts';
import { record } from './record.ts';

/** What the notarization of a rent contract costs, in riyals. A kind without a price cannot be ordered. */
export class RentContractPrices extends record({
  housing: lenientNumber('residential'),
  commercial: lenientNumber('commercial'),
}) {}
