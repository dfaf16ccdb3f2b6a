/** A rating as orders store it: the partner app loses the order when the text has no decimal point. */
export const ratingText = (rating: number) => (Number.isInteger(rating) ? rating.toFixed(1) : String(rating));
