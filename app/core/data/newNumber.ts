import { callFunction } from '#platform/functions.ts';
import { ServiceError } from '#wire/documents.ts';

/** What has a number that people know it by, with the function that gives it and the key of its answer. */
const givers = {
  campaign: ['generate_listing_number', 'list_number'],
  order: ['generate_order_number', 'order_number'],
  sponsoredAd: ['generate_sponsored_ad_number', 'sponored_number'],
  ticket: ['generate_ticket_number', 'ticket_number'],
} as const;

/** As it is stored and shown, with its prefix. */
export async function newNumber(of: keyof typeof givers): Promise<string> {
  const [name, key] = givers[of];
  const number = Object(await callFunction('europe-west3', name))[key];
  if (typeof number !== 'string') throw new ServiceError('failed', `"${name}" gave no number.`);
  return number;
}
