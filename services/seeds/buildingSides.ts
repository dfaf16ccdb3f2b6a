import type { Seed } from './Seed.ts';

/** The directions that the front of a building can face, starting with the most popular. */
export const sides = [
  { code: 'north', name: 'شمالية', name_en: 'North' },
  { code: 'east', name: 'شرقية', name_en: 'East' },
  { code: 'south', name: 'جنوبية', name_en: 'South' },
  { code: 'west', name: 'غربية', name_en: 'West' },
  { code: 'northeast', name: 'شمالية شرقية', name_en: 'North-east' },
  { code: 'northwest', name: 'شمالية غربية', name_en: 'North-west' },
  { code: 'southeast', name: 'جنوبية شرقية', name_en: 'South-east' },
  { code: 'southwest', name: 'جنوبية غربية', name_en: 'South-west' },
] as const;

export const buildingSides: Seed = {
  name: 'buildingSides',
  documents: async () =>
    Object.fromEntries(
      sides.map((side, place) => [
        `building_sides/${side.code}`,
        { ...side, id: side.code, priority: sides.length - place },
      ]),
    ),
};
