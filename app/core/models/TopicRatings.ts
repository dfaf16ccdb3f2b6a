import { lenientNumber } from './fields.ts';
import { record } from './record.ts';

/** Average ratings of a district by topic. Topics without ratings are absent. */
export class TopicRatings extends record({
  electricityWater: lenientNumber('electricity_water'),
  internet: lenientNumber('internet'),
  streets: lenientNumber('streets'),
  medical: lenientNumber('medical'),
  educational: lenientNumber('educational'),
}) {}
