import { expect, test } from 'vitest';
import { starStates } from './starStates.ts';

const signs = { full: '★', half: '½', empty: '☆' };

test.each([
  [0, '☆☆☆☆☆', '☆☆☆☆☆'],
  [0.5, '½☆☆☆☆', '½☆☆☆☆'],
  [3, '★★★☆☆', '★★★☆☆'],
  [3.5, '★★★½☆', '★★★½☆'],
  [3.6, '★★★★☆', '★★★½☆'],
  [4.33, '★★★★½', '★★★★½'],
  [5, '★★★★★', '★★★★★'],
])('%f is drawn as %s with `roundsUp` and as %s without', (value, roundedUp, unrounded) => {
  const drawn = (roundsUp: boolean) =>
    starStates(value, roundsUp)
      .map((star) => signs[star])
      .join('');
  expect([drawn(true), drawn(false)]).toEqual([roundedUp, unrounded]);
});
