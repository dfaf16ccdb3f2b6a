// The pictures for each kind of property. An advertisement starts with one taken outside, followed by rooms inside.

type LookPictures = { outside: string[]; inside?: string[][] };

const numbered = (name: string, ...numbers: number[]) => numbers.map((n) => `${name}-0${n}`);

const living = {
  family: ['living-room-01', 'living-room-02', 'living-room-03'],
  city: ['living-room-01', 'living-room-04', 'living-room-05'],
};
const kitchens = numbered('kitchen', 1, 2, 3, 4);
const bedrooms = numbered('bedroom', 1, 2, 3, 4);
const bathrooms = numbered('bathroom', 1, 2, 3);
const majlis = numbered('majlis', 1, 2, 3);
const halls = numbered('entrance-hall', 1, 2);

const villas = [
  'villa-01',
  'villa-02-dusk',
  'villa-04',
  'villa-05',
  'villa-06',
  'villa-07',
  'villa-02',
  'villa-08',
  'villa-10',
  'villa-03',
  'villa-01-dusk',
  'villa-from-above-01',
  'villa-from-above-02',
];
const flats = numbered('apartment-building', 1, 2, 3, 4, 5, 6);
const restHouses = ['rest-house-01', 'rest-house-02', 'rest-house-03-dusk'];
const home = [living.family, majlis, kitchens, bedrooms, bathrooms, halls];

export const picturesByLook = {
  villa: { outside: villas, inside: home },
  duplex: { outside: numbered('duplex', 1, 2, 3), inside: [halls, living.family, kitchens, bedrooms, bathrooms] },
  storey: { outside: ['villa-03', 'villa-08', 'villa-09', 'apartment-building-02'], inside: home },
  house: { outside: ['villa-09', 'courtyard-house-01', 'villa-06', 'villa-05'], inside: home },
  flat: { outside: flats, inside: [living.city, kitchens, bedrooms, bathrooms] },
  studio: {
    // Studios are let furnished, so their first picture shows a furnished room.
    outside: [...living.city, 'tower-02-dusk'],
    inside: [bedrooms, ['kitchen-04', 'kitchen-02'], bathrooms],
  },
  building: { outside: [...flats, 'tower-01'], inside: [['street-from-above-01', 'street-from-above-02'], halls] },
  palace: { outside: ['palace-01', 'palace-01-dusk'], inside: [halls, majlis, living.family, bathrooms] },
  land: { outside: numbered('land', 1, 2, 3, 4, 5, 6) },
  restHouse: { outside: restHouses, inside: [majlis, kitchens, bathrooms] },
  chalet: { outside: ['chalet-01', 'chalet-02-dusk', ...restHouses], inside: [majlis, kitchens, bedrooms] },
  office: {
    outside: ['office-02', 'office-01', 'office-03'],
    inside: [
      ['tower-01', 'tower-02-dusk'],
      ['office-03', 'office-01'],
    ],
  },
  shop: { outside: ['shops-01', 'shops-02-dusk'], inside: [['empty-flat-01', 'empty-flat-03']] },
  warehouse: { outside: ['warehouse-01', 'warehouse-02'] },
} satisfies Record<string, LookPictures>;

/** Whether a picture shows a pool, as those taken from above or in the garden do. */
export const showsPool = (address: string) => /rest-house|villa-from-above/.test(address);
