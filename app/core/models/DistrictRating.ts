import { Timestamp } from '#wire/values.ts';
import { lenientNumber, text, timestamp } from './fields.ts';
import { record } from './record.ts';

/** A user's rating of a district. */
export class DistrictRating extends record({
  id: text('id'),
  reviewerUserId: text('reviewer_user_id'),
  /** Average of the five ratings below. */
  autoAvgRating: lenientNumber('auto_avg_rating').or(0),
  electricityWaterRating: lenientNumber('electricity_water_rating').or(0),
  internetRating: lenientNumber('internet_rating').or(0),
  streetRating: lenientNumber('street_rating').or(0),
  medicalRating: lenientNumber('medical_rating').or(0),
  educationalRating: lenientNumber('educational_rating').or(0),
  ratingContent: text('rating_content').or(''),
  dateTime: timestamp('date_time').storedAs(Timestamp.now),
}) {}
