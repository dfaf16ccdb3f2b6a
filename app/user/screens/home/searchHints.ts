// Hints that tell the user how the results differ from what they have entered.

import type { Page } from '#core/data/Page.ts';
import { tr } from '#core/localization/tr.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import type { FoundPlace } from '#core/repositories/GoogleMapsRepo.ts';
import { kilometresBetween } from '#core/widgets/map/kilometresBetween.ts';
import { containsPoint } from '#core/widgets/map/regions.ts';

export type SearchHints = Pick<Page<Campaign>, 'missesWords' | 'missesFilter' | 'isFar'>;

/** If all results are farther than this from the looked-up place, a hint says so. */
const nearbyRadiusKm = 15;

/** Returns the text of the hints. Undefined if there are none. */
export function hintText({ missesWords, missesFilter, isFar }: SearchHints): string | undefined {
  if (missesFilter) return tr(isFar ? 'far_and_outside_filter' : 'none_fits_filter');
  if (missesWords) return tr(isFar ? 'far_and_none_exact' : 'none_matches_exactly');
  return isFar ? tr('far_from_search') : undefined;
}

/** Returns which hints apply, for example that all results are far from `place`. */
export function findHints(
  { items, total, missesFilter, missesWords = false, isFar = false }: Page<Campaign, number>,
  place: FoundPlace | undefined,
): SearchHints {
  if (!place) return { missesFilter, missesWords, isFar };
  const doesAnyFit = items.some((campaign) => fitsPlace(campaign, place));
  // Advertisements inside a town are never far, even if they are many kilometres from its centre.
  const isAnyInside = doesAnyFit && areaOf(place) !== undefined;
  const areAllFar =
    isFar || (items.length > 0 && !isAnyInside && items.every((campaign) => isFarFrom(place, campaign)));
  // False until all results are loaded, because the missing ones could be inside the place.
  const doesNoneFit = items.length > 0 && items.length === total && !doesAnyFit;
  return {
    missesFilter,
    missesWords: missesWords || place.isGuess || (doesNoneFit && !areAllFar),
    isFar: areAllFar,
  };
}

/** Whether an advertisement is inside `place`. Landmarks have no area, so all advertisements fit. */
export function fitsPlace({ placeName, locationPoint: point }: Campaign, place: FoundPlace | undefined): boolean {
  if (!place) return false;
  const area = areaOf(place);
  if (!area || (place.name && placeName.includes(place.name))) return true;
  // The bounds of a district are not exact, so use them only for advertisements without a place name.
  if (place.kind === 'quarter' && placeName) return false;
  return point !== undefined && containsPoint(area, point);
}

/** The bounds of a district or town. Undefined for a landmark, because no advertisements are inside it. */
const areaOf = ({ kind, bounds }: FoundPlace) => (kind === 'landmark' ? undefined : bounds);

const isFarFrom = ({ point }: FoundPlace, { locationPoint }: Campaign) =>
  locationPoint !== undefined && kilometresBetween(point, locationPoint) > nearbyRadiusKm;
