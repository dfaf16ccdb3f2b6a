// Simulates the service providers: they are asked for an offer on each new order and reply some seconds later.

import type { FoundDocument, Path } from '#wire/documents.ts';
import { GeoPoint, type Stored, type StoredMap } from '#wire/values.ts';
import { lastSeenWrite } from './lastSeenWrite.ts';
import { logFailure } from './logFailure.ts';
import { kilometres } from './maps/placeAt.ts';
import type { Services, StartService, Trigger } from './Services.ts';

/**
 * Time until each provider replies, starting with the nearest. Only as many providers are asked as there are delays.
 */
const replyDelaysMs = [6000, 10_000, 14_000];

/**
 * Where the price of each provider lies in the price range of the service: 0 is the lowest price and 1 the highest. A
 * small random part is added.
 */
const pricePositions = [0.4, 0.1, 0.7];

export const startProviders: StartService = async ({ documents, onShutdown }) => {
  const pendingReplies = new Set<NodeJS.Timeout>();
  onShutdown(() => pendingReplies.forEach(clearTimeout));

  const scheduleReply = (delay: number, reply: () => Promise<unknown>) => {
    const timer = setTimeout(() => {
      pendingReplies.delete(timer);
      reply().catch((error) => logFailure('The offer of a simulated provider failed:', error));
    }, delay);
    pendingReplies.add(timer);
  };

  const offerRequests: Trigger = {
    name: 'providers',
    path: 'orders/{order}',
    async run(services, { path, before, after }) {
      if (before || !after || after.order_type !== 'service' || services.isSeeding) return;
      const offers = await requestOffers(services, path, after);
      const prices = await pricesFor(services, after, offers.length);
      offers.forEach((offer, n) => {
        scheduleReply(replyDelaysMs[n] ?? 0, async () => {
          if (await services.switches.isOn('providers')) await acceptOrder(services, path, offer, prices[n] ?? 0);
        });
      });
    },
  };
  documents.addTrigger(offerRequests);
};

/** Finds all verified providers of the ordered service who are not blocked, the nearest first. */
export async function findProviders({ documents }: Services, order: StoredMap): Promise<FoundDocument[]> {
  const found = await documents.query({
    collection: 'users',
    where: [
      { key: 'is_provider_verified', is: 'equal', value: true },
      { key: 'active_services', is: 'array-contains', value: order.service_code ?? '' },
    ],
  });
  const distance = ({ data }: FoundDocument) => distanceBetween(data.provider_location, order.location_point);
  return found
    .filter(({ id, data }) => id !== order.user_uid && data.is_blocked !== true)
    .sort((one, other) => distance(one) - distance(other) || one.id.localeCompare(other.id));
}

/**
 * Returns a distance in kilometres. If a location is missing, the distance is so large that the provider is sorted
 * last.
 */
function distanceBetween(one: Stored | undefined, other: Stored | undefined): number {
  if (!(one instanceof GeoPoint && other instanceof GeoPoint)) return Number.MAX_VALUE;
  return kilometres([one.latitude, one.longitude], [other.latitude, other.longitude]);
}

/** Returns an offer by this provider, as it is stored under the order. */
export const createOffer = ({ id, data }: FoundDocument, offer_status: string, price = 0): StoredMap => ({
  uid: id,
  name: data.full_name ?? null,
  price,
  offer_status,
  reason_cancel: null,
});

/**
 * Stores an empty offer for each of the nearest providers, who fill it in when they reply. Returns the paths of these
 * offers.
 */
async function requestOffers(services: Services, order: Path, data: StoredMap): Promise<Path[]> {
  const providers = (await findProviders(services, data)).slice(0, replyDelaysMs.length);
  const pathOf = ({ id }: FoundDocument) => `${order}/suggested_providers/${id}`;
  await services.documents.transaction(async ({ read, write }) => {
    for (const provider of providers) {
      if (await read(pathOf(provider))) continue;
      await write({ kind: 'replace', path: pathOf(provider), data: createOffer(provider, 'draft') });
    }
  });
  return providers.map(pathOf);
}

/**
 * Chooses the price that each simulated provider asks, within the price range of the service. Orders that are paid in
 * the app have a fixed price, the lower end of this range, so all providers ask the same.
 */
async function pricesFor({ documents }: Services, { service_code: code = null, is_cash }: StoredMap, count: number) {
  const services = await documents.query({
    collection: 'services',
    where: [{ key: 'code', is: 'equal', value: code }],
  });
  const { price_from, price_to } = services.find(({ data }) => data.price_from)?.data ?? {};
  const from = Math.ceil(Number(price_from ?? 0));
  const range = is_cash === false ? 0 : Math.max(Math.floor(Number(price_to ?? from)) - from, 0);
  return pricePositions.slice(0, count).map((part) => from + Math.floor(range * (part + Math.random() / 5)));
}

/**
 * Accepts the order on behalf of the provider. Returns false if the order no longer waits for a provider, or if this
 * provider has already answered.
 */
export function acceptOrder({ documents }: Services, order: Path, offer: Path, price: number): Promise<boolean> {
  return documents.transaction(async ({ read, write }) => {
    const { order_status } = (await read(order)) ?? {};
    const { offer_status, uid } = (await read(offer)) ?? {};
    if (order_status !== 'draft' || offer_status !== 'draft') return false;
    await write({ kind: 'update', path: offer, data: { price, offer_status: 'accept' } }, lastSeenWrite(`${uid}`));
    return true;
  });
}
