// Fills an empty data folder with a realistic marketplace. Later starts keep all changes by users.

import { readFile } from 'node:fs/promises';
import { Timestamp } from '#wire/values.ts';
import type { Services, StartService } from '../Services.ts';
import { accountVerifications } from './accountVerifications.ts';
import { blog } from './blog.ts';
import { buildingSides } from './buildingSides.ts';
import { campaigns } from './campaigns/campaigns.ts';
import { categories } from './categories/categories.ts';
import { chats } from './chats.ts';
import { clientBook } from './clients.ts';
import { coupons } from './coupons.ts';
import { districts } from './districts.ts';
import { dayPrice, fees } from './fees.ts';
import { infoPageLinks } from './infoPageLinks.ts';
import { longChat } from './longChat.ts';
import { money } from './money.ts';
import { notifications } from './notifications.ts';
import { orders } from './orders.ts';
import { people } from './people.ts';
import { publishing } from './publishing.ts';
import { ratings } from './ratings.ts';
import { regions } from './regions.ts';
import { rentContract } from './rentContract.ts';
import type { Seed, SeedContext } from './Seed.ts';
import { serviceCatalogue } from './serviceCatalogue.ts';
import { sponsoredAds } from './sponsoredAds.ts';
import { supportTickets } from './tickets.ts';

const allSeeds: Seed[] = [
  people,
  accountVerifications,
  ratings,
  categories,
  buildingSides,
  fees,
  dayPrice,
  publishing,
  infoPageLinks,
  regions,
  districts,
  campaigns,
  sponsoredAds,
  blog,
  serviceCatalogue,
  rentContract,
  orders,
  money,
  coupons,
  chats,
  longChat,
  supportTickets,
  clientBook,
  notifications,
];

/** Number of documents to store at once, which is much faster than one by one. */
const batchSize = 200;

export const startSeeds: StartService = async (services) => {
  if (services.settings.seeds) await seed(services, allSeeds);
};

/** Stores all seeds that are not stored yet. Triggers run for their documents too. */
export async function seed(services: Services, seeds: Seed[]): Promise<void> {
  services.isSeeding = true;
  await storeSeeds(services, seeds).finally(() => {
    services.isSeeding = false;
  });
}

async function storeSeeds(services: Services, seeds: Seed[]): Promise<void> {
  const { sql, documents } = services;
  await sql.run('CREATE TABLE IF NOT EXISTS seeded (name text PRIMARY KEY)');
  const storedSeeds = new Set((await sql.query<{ name: string }>('SELECT name FROM seeded')).map(({ name }) => name));
  const context = createSeedContext(services);
  for (const { name, documents: createDocuments } of seeds) {
    if (storedSeeds.has(name)) continue;
    const writes = Object.entries(await createDocuments(context)).map(([path, data]) => ({
      kind: 'replace' as const,
      path,
      data,
    }));
    for (let start = 0; start < writes.length; start += batchSize)
      await documents.write(...writes.slice(start, start + batchSize));
    await sql.query('INSERT INTO seeded (name) VALUES ($1) ON CONFLICT DO NOTHING', [name]);
  }
  await documents.settled();
}

function createSeedContext({ address, files, documents }: Services): SeedContext {
  const now = Date.now();
  const urls = new Map<string, Promise<string>>();
  const store = async (name: string) => {
    const folder = name.startsWith('art/') ? '../../app/core/theme/' : 'pictures/';
    return files.put(`seeds/${name}`, await readFile(new URL(folder + name, import.meta.url)));
  };
  return {
    address,
    read: documents.read,
    daysAgo: (days) => Timestamp.fromMillis(Math.floor(now - days * 24 * 3_600_000)),
    picture(name) {
      const url = urls.get(name) ?? store(name);
      urls.set(name, url);
      return url;
    },
  };
}
