// Tags that the search treats in a special way. `marketWords.ts` defines the words that have them.

import { kindTags, similarKinds, tagsOf, tagTypeOf } from '../words/marketWords.ts';

export const [rent = '', sale = ''] = tagsOf('rent sale');
/** Describes a home that is already let to a tenant. Such a home can only be for sale. */
export const [rented = ''] = tagsOf('rented');
export const [nightly = '', yearly = ''] = tagsOf('night yearly');

export const [land = '', building = '', shop = '', chalet = ''] = tagsOf('land building shop chalet');
export const [storey = '', annex = '', studio = ''] = tagsOf('storey annex studio');
/** Any home in a building: a flat, a storey or a studio. */
export const [housing = ''] = tagsOf('housing');
/** "بيت" means a simple house, but people also use this word for villas. */
export const [generalHouse = ''] = tagsOf('بيت');

export const isKind = (tag: string) => kindTags.includes(tag);
export const isFlat = (kind: string) => similarKinds.flats.includes(kind);
export const isHouse = (kind: string) => similarKinds.houses.includes(kind);
export const isRetreat = (kind: string) => similarKinds.retreats.includes(kind);
export const similarKindsOf = (kind: string) =>
  Object.values(similarKinds).find((kinds) => kinds.includes(kind)) ?? [kind];
/** Tags that match all houses and flats. In the index, villas and palaces also have the tag of "house". */
export const residentialTags = [...tagsOf('house'), ...similarKinds.flats];

const shopUses = tagsOf('restaurant grocery');
/** Whether a tag names a business that can use a shop, such as a restaurant. A search for "restaurant" finds shops. */
export const isShopUse = (tag: string) => shopUses.includes(tag);

const floors = tagsOf('ground upper');
export const isFloor = (tag: string) => floors.includes(tag);
/**
 * Whether the text names a floor but no particular kind of home, as in "دور ارضي" (ground floor). For such a text,
 * `parseProperty` returns the general kind `housing`.
 */
export const namesOnlyFloor = ({ kinds, tags }: { kinds: string[]; tags: string[] }) =>
  kinds.includes(housing) && tags.some(isFloor);

const tenants = tagsOf('عوائل عزاب عمال');
export const [families = '', singles = ''] = tenants;
export const isTenant = (tag: string) => tenants.includes(tag);

/**
 * Whether a word can be searched as a feature. This includes a second kind of property ("a villa with a flat") and a
 * deal ("a villa for sale or a flat for rent"). `buildPreferences` treats "monthly", "cheap" and "small" separately.
 */
export const isFeature = (word: string) => ['has', 'no', 'by', 'is', 'for'].includes(tagTypeOf(word) ?? '');
