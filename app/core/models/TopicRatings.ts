import { lenientNumber } from './fields.ts';
import { record } from './record.ts';

/** What a district is rated for, each with its average. */
export class TopicRatings extends record({
  electricityWater: lenientNumber('electricity_water').or(0),
  internet: lenientNumber('internet').or(0),
  streets: lenientNumber('streets').or(0),
  medical: lenientNumber('medical').or(0),
  educational: lenientNumber('educational').or(0),
}) {}
