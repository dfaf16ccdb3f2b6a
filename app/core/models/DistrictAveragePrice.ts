import { number, text, unstored } from './fields.ts';
import { record } from './record.ts';

/** What a square metre cost in a district in half a year. */
export class DistrictAveragePrice extends record({
  /** The year and its half: "2023_1". */
  id: text('id').fromDocumentId(),
  averageMeterPrice: number('average_meter_price'),
  /** Against the half-year before. */
  isRising: unstored<boolean>(),
}) {}
