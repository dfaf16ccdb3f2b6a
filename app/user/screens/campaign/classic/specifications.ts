import { durationText } from '#core/localization/dates.ts';
import type { TextKey } from '#core/localization/texts/keys.ts';
import { tr } from '#core/localization/tr.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import { type Feature, features, featureText } from '../../newCampaign/features.ts';

type Specification = {
  label: TextKey;
  /** True is shown as a check mark. */
  value: string | true;
};

/** Where the features are shown: in the preview before publishing ("review"), or on the advertisement's page. */
export type DisplayedOn = 'review' | 'page';

/** Returns the rows with the building's features. Unanswered questions have no row. */
export function specificationsOf(campaign: Campaign, on: DisplayedOn): Specification[] {
  const positionOf = ({ row, rowOnPage = row }: Feature) => (on === 'page' ? rowOnPage : row) || 0;
  return features
    .filter(positionOf)
    .toSorted((one, other) => positionOf(one) - positionOf(other))
    .flatMap((feature) => {
      const value = displayedValue(feature, campaign, on);
      return value ? { label: feature.displayLabel ?? feature.label, value } : [];
    });
}

function displayedValue(
  feature: Feature,
  { categoryCode = '', moreDetails = {} }: Campaign,
  on: DisplayedOn,
): string | boolean {
  const { key, categories, otherCategories = [] } = feature;
  const isAsked = categories.includes(categoryCode);
  const answer = moreDetails[key] ?? '';
  if (feature.kind === 'switch') return Boolean(answer) && (isAsked || otherCategories.includes(categoryCode));
  if (key === 'building_age' && moreDetails.new_building) return on === 'review' && tr('new');
  if (answer === '') return false;
  if (feature.kind !== 'counter') return on === 'review' ? featureText(feature, `${answer}`) : `${answer}`;
  // Leave out a 0, because it is also stored for questions that were not asked or not answered. Exception: if the form
  // asks for the building's age, 0 means "new".
  if (Number(answer) === 0) return key === 'building_age' && isAsked && tr('new');
  if (key === 'building_age') return durationText(`${answer}`, 'year');
  return feature.unit ? `${answer} ${tr('meter_short')}` : `${answer}`;
}
