// The answers of a form stand in its pages, and once more among the keys of the document, where the search finds them.

import type { Stored, StoredMap } from '#wire/values.ts';
import { numberIn } from '../../localization/numbers.ts';
import { internationalPhone } from '../../localization/phoneNumbers.ts';
import { Campaign } from '../../models/Campaign.ts';
import { Name } from '../../models/Name.ts';

/** Takes out of a draft what the record that people fill in keeps, and nobody else is to read. */
export type LeaveOut = (draft: Campaign) => void;

/** What others will read of an advertisement whose form is still being filled in. Picked files are there too. */
export function asItWillBeRead(campaign: Campaign, leaveOut: LeaveOut): Campaign {
  const draft = campaign.copy();
  leaveOut(draft);
  takeAnswers(draft);
  return Object.assign(Campaign.fromMap(documentOf(draft)), { pages: draft.pages });
}

/**
 * Before it is stored: the record's figures follow the form, and phone numbers take the form in which they are found. An
 * answer that is no number changes nothing. Without an area no advertisement can be read, so one that has none gets 1.
 * Files that nobody asks for any more stay behind.
 */
export function takeAnswers(campaign: Campaign): void {
  for (const page of campaign.pages)
    for (const attribute of page.attributes)
      if (!page.applies(attribute)) Object.assign(attribute, { pickedFiles: [], urlFiles: [] });
  const attributes = campaign.pages.flatMap((page) => page.attributes);
  const figure = (key: string) => numberIn(attributes.find(({ parameterKey }) => parameterKey === key)?.answer?.ar);
  campaign.campaignType ??= 'normal';
  campaign.price = figure('price') ?? campaign.price;
  campaign.area = Math.trunc(figure('area') ?? 0) || (campaign.area ?? 1);
  campaign.districtPrice = figure('district_price') ?? campaign.districtPrice;
  for (const attribute of attributes) {
    const { textfieldType, answer, values } = attribute;
    const phone = textfieldType === 'phone' && internationalPhone(answer?.en ?? '');
    if (phone) attribute.values = [Name.ofText(phone), ...values.slice(1)];
  }
}

/** The whole document. An answer goes before a value that the record has under the same key. */
export function documentOf(campaign: Campaign): StoredMap {
  return { ...campaign.toMap(), ...answersOf(campaign) };
}

/**
 * What has changed in the document since an earlier version, or else since the record was read. An answer that was taken back
 * is null, but the area stays: without it no advertisement can be read.
 */
export function changesOf(campaign: Campaign, since = campaign.asStored()): StoredMap {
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
    if (parameterKey?.trim() && answer) answers[parameterKey] = storedAnswer(parameterKey, answer);
  return answers;
}

const truths: Partial<Record<string, boolean>> = { true: true, false: false };

/** The record has a yes or no of its own under some keys, and could not be read with a text there. */
function storedAnswer(key: string, { en }: Name): Stored {
  const isYesOrNo = key === 'code_matching' || key === 'is_restrictions';
  return (isYesOrNo ? truths[en ?? ''] : undefined) ?? en ?? null;
}
