type Star = 'full' | 'half' | 'empty';

/** The five stars of a rating. With `roundsUp`, a fraction of 0.53 or more becomes a full star, not a half one. */
export function starStates(value: number, roundsUp: boolean): Star[] {
  const maxHalfFraction = roundsUp ? 0.53 : 1;
  return [0, 1, 2, 3, 4].map((star) => {
    if (star >= value) return 'empty';
    return star > value - maxHalfFraction ? 'half' : 'full';
  });
}
