// Generates the numbers by which people refer to advertisements, orders and tickets.

import { callable } from './Callable.ts';

/** The first number for new items. Lower numbers belong to the sample data of a new marketplace. */
const firstNumber = 1001;

/**
 * Creates a service function that returns the number for a new item, such as `{ list_number: 'RL001001' }`. Each number
 * is returned only once, even if no item is created with it.
 */
const numberGenerator = (name: string, key: string, prefix: string) =>
  callable({
    name,
    region: 'europe-west3',
    requiresSignIn: true,
    parameters: {},
    async run({ documents }) {
      const path = `numbers/${name}`;
      const number = await documents.transaction(async ({ read, write }) => {
        const next = ((await read(path))?.next as number | undefined) ?? firstNumber;
        await write({ kind: 'replace', path, data: { next: next + 1 } });
        return next;
      });
      return { [key]: `${prefix}${number}` };
    },
  });

export const numbers = [
  numberGenerator('generate_listing_number', 'list_number', 'RL00'),
  numberGenerator('generate_order_number', 'order_number', 'RO00'),
  numberGenerator('generate_sponsored_ad_number', 'sponored_number', 'RS00'),
  numberGenerator('generate_ticket_number', 'ticket_number', ''),
];
