/** What a person says of an advertiser, on its way to becoming a `RatingUser`. */
export type RatingAdvertiser = {
  /** The advertiser's uid. */
  id: string;
  reviewerId: string;
  reviewerName: string | undefined;
  rating: number;
  comment: string;
};
