import type { StoredMap } from '#wire/values.ts';
import { fees, unpaid } from '../payments/fees.ts';
import type { Trigger } from '../Services.ts';

/**
 * What a person orders from the marketplace itself stands among their unpaid fees from the start. Until it is paid, the
 * fee follows what they correct.
 */
export const movements = Object.entries(fees).flatMap(
  ([
    paymentCase,
    {
      collection,
      owedBy: [payer = ''],
      itemPrice = '',
      number = '',
      isDue,
      isDeleted,
    },
  ]): Trigger[] => {
    if (!isDue) return [];
    const owedFor = (version: StoredMap) =>
      isDue(version) && !isDeleted?.(version) ? (version[itemPrice] ?? null) : undefined;
    return [
      {
        name: `movements-${collection}`,
        path: `${collection}/{item}`,
        async run({ documents }, { path, at: { item = '' }, before, after }) {
          if (!after || (before && owedFor(after) === owedFor(before))) return;
          // Under the item's own id there is one movement, however often this runs.
          const movement = `users/${after[payer]}/financial_movement/${item}`;
          await documents.transaction(async ({ read, write }) => {
            const stored = await read(movement);
            if (stored?.is_paid === true) return;
            // What follows on an earlier change can come last.
            const owed = owedFor((await read(path)) ?? after);
            if (owed === undefined) {
              if (stored) await write({ kind: 'delete', path: movement });
            } else if (stored) await write({ kind: 'update', path: movement, data: { item_price: owed } });
            else {
              const data = unpaid({ id: item, paymentCase, item: path, number: after[number], price: owed });
              await write({ kind: 'replace', path: movement, data });
            }
          });
        },
      },
    ];
  },
);
