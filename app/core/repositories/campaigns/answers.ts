// The answers of a form stand in its pages, and once more among the keys of the document, where the search finds them.

import type { StoredMap } from '#wire/values.ts';
import type { Campaign } from '../../models/Campaign.ts';

/** The whole document. An answer goes before a value that the record has under the same key. */
export function documentOf(campaign: Campaign): StoredMap {
  return { ...campaign.toMap(), ...answersOf(campaign) };
}

/**
 * What of the document is another than when the record was read. An answer that was taken back is null, but the area
 * stays: without it no advertisement can be read.
 */
export function changesOf(campaign: Campaign): StoredMap {
  const before = answersOf(campaign.asStored());
  const now = answersOf(campaign);
  const changes = campaign.changes();
  for (const key of Object.keys({ ...before, ...now })) {
    if (before[key] === now[key] || (key === 'area' && !now[key])) delete changes[key];
    else changes[key] = now[key] ?? null;
  }
  return changes;
}

function answersOf(campaign: Campaign | undefined): StoredMap {
  const answers: StoredMap = {};
  for (const { parameterKey, answer } of campaign?.pages.flatMap(({ attributes }) => attributes) ?? [])
    if (parameterKey?.trim() && answer) answers[parameterKey] = answer.en ?? null;
  return answers;
}
