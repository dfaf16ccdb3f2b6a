type Star = 'full' | 'half' | 'empty';

/** The five stars of a value. Where only whole stars are wanted, a value between two of them still ends in a half one. */
export function starsOf(value: number, halves: boolean): Star[] {
  const reach = halves ? 0.53 : 1;
  return [0, 1, 2, 3, 4].map((star) => {
    if (star >= value) return 'empty';
    return star > value - reach ? 'half' : 'full';
  });
}
