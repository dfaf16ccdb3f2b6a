import { callFunction } from '#platform/functions.ts';
import { ServiceError } from '#wire/documents.ts';

/** For each kind of record: the function that assigns its number, and the key of the number in the response. */
const numberFunctions = {
  campaign: ['generate_listing_number', 'list_number'],
  order: ['generate_order_number', 'order_number'],
  sponsoredAd: ['generate_sponsored_ad_number', 'sponored_number'],
  ticket: ['generate_ticket_number', 'ticket_number'],
} as const;

/** Asks the services for the number of a new advertisement, order, paid ad or ticket, for example "RL007". */
export async function requestNumber(kind: keyof typeof numberFunctions): Promise<string> {
  const [name, key] = numberFunctions[kind];
  const number = Object(await callFunction('europe-west3', name))[key];
  if (typeof number !== 'string') throw new ServiceError('failed', `"${name}" returned no number.`);
  return number;
}
