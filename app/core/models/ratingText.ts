/** Formats a rating for storing it in an order. The provider app hides orders whose rating has no decimal point. */
export const ratingText = (rating: number) => (Number.isInteger(rating) ? rating.toFixed(1) : String(rating));
