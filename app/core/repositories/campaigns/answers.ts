// An advertisement's document contains the answers of its form twice: in the form itself (`pages`), and as top-level
// keys. The search uses the top-level keys.

import type { Stored, StoredMap } from '#wire/values.ts';
import { parseNumber } from '../../localization/numbers.ts';
import { internationalPhone } from '../../localization/phoneNumbers.ts';
import type { Attributes } from '../../models/Attributes.ts';
import { Campaign } from '../../models/Campaign.ts';
import { Name } from '../../models/Name.ts';

/** Deletes private answers from `draft`, the copy that is published. The user's own record keeps them. */
export type RemovePrivateAnswers = (draft: Campaign) => void;

/** Returns the advertisement as others will see it after its publication, including files that are not uploaded yet. */
export function previewOf(campaign: Campaign, removePrivateAnswers: RemovePrivateAnswers): Campaign {
  const draft = campaign.copy();
  removePrivateAnswers(draft);
  applyAnswers(draft);
  return Object.assign(Campaign.fromMap(documentOf(draft)), { pages: draft.pages });
}

/**
 * Prepares a record for storing: copies the price and the area from the form's answers, converts phone numbers to the
 * format that the search expects, and drops the files of attributes that are not shown.
 */
export function applyAnswers(campaign: Campaign): void {
  for (const page of campaign.pages)
    for (const attribute of page.attributes)
      if (!page.applies(attribute)) Object.assign(attribute, { pickedFiles: [], urlFiles: [] });
  const attributes = campaign.pages.flatMap((page) => page.attributes);
  const numericAnswer = (key: string) =>
    parseNumber(attributes.find(({ parameterKey }) => parameterKey === key)?.answer?.ar);
  campaign.campaignType ??= 'normal';
  campaign.price = numericAnswer('price') ?? campaign.price;
  // Use 1 if there is no area, because the app cannot read an advertisement without an area.
  campaign.area = Math.trunc(numericAnswer('area') ?? 0) || (campaign.area ?? 1);
  campaign.districtPrice = numericAnswer('district_price') ?? campaign.districtPrice;
  for (const attribute of attributes) if (attribute.textfieldType === 'phone') convertPhone(attribute);
}

function convertPhone(attribute: Attributes): void {
  const phone = internationalPhone(attribute.answer?.en ?? '');
  if (phone) attribute.values = [Name.ofText(phone), ...attribute.values.slice(1)];
}

/** Returns the complete document. Answers take precedence over the record's own values under the same key. */
export function documentOf(campaign: Campaign): StoredMap {
  return { ...campaign.toMap(), ...answersOf(campaign) };
}

/**
 * Returns the changed keys of the document with their new values. Removed answers become null. Only the size of the
 * property (`area`) cannot be removed, because the app cannot read an advertisement without it.
 */
export function changesOf(campaign: Campaign, since = campaign.storedVersion()): StoredMap {
  const before = answersOf(since);
  const now = answersOf(campaign);
  const changes = campaign.changes(since);
  for (const key of Object.keys({ ...before, ...now })) {
    if (before[key] === now[key] || (key === 'area' && !now[key])) delete changes[key];
    else changes[key] = now[key] ?? null;
  }
  return changes;
}

function answersOf(campaign: Campaign | undefined): StoredMap {
  const answers: StoredMap = {};
  for (const { parameterKey, answer } of campaign?.pages.flatMap(({ attributes }) => attributes) ?? [])
    if (parameterKey?.trim() && answer) answers[parameterKey] = toStoredValue(parameterKey, answer);
  return answers;
}

const booleansByText: Partial<Record<string, boolean>> = { true: true, false: false };

/** Returns the answer as text, or as a boolean for the two keys that are stored as booleans. */
function toStoredValue(key: string, { en }: Name): Stored {
  const isBooleanKey = key === 'code_matching' || key === 'is_restrictions';
  const boolean = isBooleanKey ? booleansByText[en ?? ''] : undefined;
  return boolean ?? en ?? null;
}
