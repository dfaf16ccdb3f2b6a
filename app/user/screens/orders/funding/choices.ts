// Options that the funding calculator and the funding order form share.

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
