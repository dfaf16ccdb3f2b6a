// What the estimate and the form of a funding order both ask for.

export const workTypes = [
  ['civil', 'civil'],
  ['military', 'military'],
  ['private', 'private'],
  ['retired', 'retired'],
  ['businessman', 'businessman'],
] as const;

export const fundingTypes = [
  ['villa', 'villa'],
  ['apartment', 'apartment'],
  ['land', 'land'],
] as const;
