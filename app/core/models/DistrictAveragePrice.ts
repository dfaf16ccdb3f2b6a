import { number, text, transient } from './fields.ts';
import { record } from './record.ts';

/** Average price per square metre in a district for one half-year. */
export class DistrictAveragePrice extends record({
  /** The half-year: "2023_1" is the first half of 2023. */
  id: text('id').fromDocumentId(),
  averageMeterPrice: number('average_meter_price'),
  /** Whether the price is higher than in the previous half-year. */
  isRising: transient<boolean>(),
}) {}
