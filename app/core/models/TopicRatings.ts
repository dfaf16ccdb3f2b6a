import { lenientNumber } from './fields.ts';
import { record } from './record.ts';

/** What a district is rated for, each with its average where there is one. */
export class TopicRatings extends record({
  electricityWater: lenientNumber('electricity_water'),
  internet: lenientNumber('internet'),
  streets: lenientNumber('streets'),
  medical: lenientNumber('medical'),
  educational: lenientNumber('educational'),
}) {}
