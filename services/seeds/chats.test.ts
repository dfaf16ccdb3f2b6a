import { expect, test } from 'vitest';
import { type StoredMap, Timestamp } from '#wire/values.ts';
import { campaigns } from './campaigns/campaigns.ts';
import { chats } from './chats.ts';
import { clientBook } from './clients.ts';
import { longChat } from './longChat.ts';
import { notifications } from './notifications.ts';
import { orders } from './orders.ts';
import type { SeedContext } from './Seed.ts';
import { supportTickets } from './tickets.ts';

const context = {
  picture: async (name) => name,
  daysAgo: () => Timestamp.now(),
} as Partial<SeedContext> as SeedContext;

test('chats, clients and notifications refer to existing items and to the users concerned', async () => {
  const seeds = [campaigns, orders, chats, longChat, supportTickets, clientBook, notifications];
  const grown = await Promise.all(seeds.map((seed) => seed.documents(context)));
  const documents: Record<string, StoredMap> = Object.assign({}, ...grown);
  const all = (path: RegExp) => Object.entries(documents).flatMap(([key, data]) => (path.test(key) ? [data] : []));

  for (const { members_ids, campaign_id, campaign_number, order_id, order_number } of all(/^conversations\/[^/]+$/)) {
    const campaign = documents[`campaigns/${campaign_id}`];
    const order = documents[`orders/${order_id}`];
    expect([campaign?.campaign_number ?? null, order?.order_number ?? null]).toEqual([campaign_number, order_number]);
    const concerned = [campaign?.advertiser_uid, order?.user_uid].filter(Boolean);
    expect(members_ids).toEqual(expect.arrayContaining(concerned));
  }

  const owned = all(/^campaigns\/[^/]+$/).filter(({ advertiser_uid }) => advertiser_uid === 'mohammedalqahtani');
  const numbers = owned.map(({ campaign_number }) => campaign_number);
  for (const client of all(/\/clients\//)) expect(numbers).toContain(client.related_campaign_number);

  const collections: Record<string, string> = {
    '/campaign_details_screen': 'campaigns',
    '/order_details_screen': 'orders',
    '/nearest_offer_screen': 'orders',
    '/messages_screen': 'conversations',
    '/my_client_details_screen': 'users/mohammedalqahtani/clients',
  };
  for (const { action } of all(/\/user_notifications\//)) {
    const [screen = '', query] = `${action}`.split('?');
    const id = new URLSearchParams(query).get('id') ?? new URLSearchParams(query).get('client_id');
    if (collections[screen]) expect(documents, `${action}`).toHaveProperty([`${collections[screen]}/${id}`]);
  }
});
