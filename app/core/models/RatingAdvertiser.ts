/** A rating of an advertiser as entered by a user. It is stored as a `RatingUser`. */
export type RatingAdvertiser = {
  /** The advertiser's uid. */
  id: string;
  reviewerId: string;
  reviewerName: string | undefined;
  rating: number;
  comment: string;
};
