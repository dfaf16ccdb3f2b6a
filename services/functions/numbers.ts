// Generates the numbers by which people refer to advertisements, orders and tickets.

import { callable } from './Callable.ts';

/** Lower numbers belong to the seed data of a new marketplace. */
const first = 1001;

/** Every number is only given out once, even if it is never used. */
const giving = (name: string, key: string, prefix: string) =>
  callable({
    name,
    region: 'europe-west3',
    signedIn: true,
    takes: {},
    async run({ documents }) {
      const path = `numbers/${name}`;
      const number = await documents.transaction(async ({ read, write }) => {
        const next = ((await read(path))?.next as number | undefined) ?? first;
        await write({ kind: 'replace', path, data: { next: next + 1 } });
        return next;
      });
      return { [key]: `${prefix}${number}` };
    },
  });

export const numbers = [
  giving('generate_listing_number', 'list_number', 'RL00'),
  giving('generate_order_number', 'order_number', 'RO00'),
  giving('generate_sponsored_ad_number', 'sponored_number', 'RS00'),
  giving('generate_ticket_number', 'ticket_number', ''),
];
