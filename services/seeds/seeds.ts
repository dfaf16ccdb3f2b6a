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
import { longChat } from './longChat.ts';
import { money } from './money.ts';
import { notifications } from './notifications.ts';
import { orders } from './orders.ts';
import { papers } from './papers.ts';
import { people } from './people.ts';
import { publishing } from './publishing.ts';
import { ratings } from './ratings.ts';
import { regions } from './regions.ts';
import { rentContract } from './rentContract.ts';
import type { Seed, SeedHelp } from './Seed.ts';
import { serviceCatalogue } from './serviceCatalogue.ts';
import { sponsoredAds } from './sponsoredAds.ts';
import { supportTickets } from './tickets.ts';

const all: Seed[] = [
  people,
  accountVerifications,
  ratings,
  categories,
  buildingSides,
  fees,
  dayPrice,
  publishing,
  papers,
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

/** Writing many documents at once is much faster than one by one. */
const batch = 200;

export const startSeeds: StartService = async (services) => {
  if (services.settings.seeds) await seed(services, all);
};

/** Stores all seeds that are not stored yet. Triggers run for their documents too. */
export async function seed(services: Services, seeds: Seed[]): Promise<void> {
  services.isSeeding = true;
  await plant(services, seeds).finally(() => {
    services.isSeeding = false;
  });
}

async function plant(services: Services, seeds: Seed[]): Promise<void> {
  const { sql, documents } = services;
  await sql.run('CREATE TABLE IF NOT EXISTS seeded (name text PRIMARY KEY)');
  const seeded = new Set((await sql.query<{ name: string }>('SELECT name FROM seeded')).map(({ name }) => name));
  const help = helpFor(services);
  for (const { name, documents: grow } of seeds) {
    if (seeded.has(name)) continue;
    const writes = Object.entries(await grow(help)).map(([path, data]) => ({ kind: 'replace' as const, path, data }));
    for (let start = 0; start < writes.length; start += batch)
      await documents.write(...writes.slice(start, start + batch));
    await sql.query('INSERT INTO seeded (name) VALUES ($1) ON CONFLICT DO NOTHING', [name]);
  }
  await documents.settled();
}

function helpFor({ address, files, documents }: Services): SeedHelp {
  const now = Date.now();
  const addresses = new Map<string, Promise<string>>();
  const store = async (name: string) => {
    const folder = name.startsWith('art/') ? '../../app/core/theme/' : 'pictures/';
    return files.put(`seeds/${name}`, await readFile(new URL(folder + name, import.meta.url)));
  };
  return {
    address,
    read: documents.read,
    daysAgo: (days) => Timestamp.fromMillis(Math.floor(now - days * 24 * 3_600_000)),
    picture(name) {
      const address = addresses.get(name) ?? store(name);
      addresses.set(name, address);
      return address;
    },
  };
}
