type Star = 'full' | 'half' | 'empty';

/**
 * The five stars of a rating. With `roundsToHalves`, a fraction below 0.53 becomes a half star, and a larger one a full
 * star. Without it, any fraction becomes a half star.
 */
export function starStates(value: number, roundsToHalves: boolean): Star[] {
  const maxHalfFraction = roundsToHalves ? 0.53 : 1;
  return [0, 1, 2, 3, 4].map((star) => {
    if (star >= value) return 'empty';
    return star > value - maxHalfFraction ? 'half' : 'full';
  });
}
