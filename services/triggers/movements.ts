import { PaymentCase } from '#wire/fees.ts';
import type { StoredMap } from '#wire/values.ts';
import { feeOf, newMovement } from '../payments/fees.ts';
import type { Trigger } from '../Services.ts';

/**
 * Adds an unpaid fee for everything that a user orders from the marketplace itself. Until it is paid, the fee is
 * updated when the price changes.
 */
export const movements = PaymentCase.flatMap((paymentCase): Trigger[] => {
  const {
    collection,
    debtorKey: payer,
    itemPriceKey = '',
    numberKey = '',
    isDue,
    isDeleted,
    isOfProvider,
  } = feeOf(paymentCase);
  if (!isDue) return [];
  const amountOwed = (version: StoredMap) =>
    isDue(version) && !isDeleted?.(version) ? (version[itemPriceKey] ?? null) : undefined;
  return [
    {
      name: `movements-${collection}`,
      path: `${collection}/{item}`,
      async run({ documents }, { path, params: { item = '' }, before, after }) {
        if (!after || (before && amountOwed(after) === amountOwed(before))) return;
        // Use the item's id for the fee too, so that a trigger that runs twice does not add a second fee.
        const movement = `users/${after[payer]}/financial_movement/${item}`;
        await documents.transaction(async ({ read, write }) => {
          const stored = await read(movement);
          if (stored?.is_paid === true) return;
          const currentItem = await read(path);
          const owed = currentItem && amountOwed(currentItem);
          if (!currentItem || owed === undefined) {
            if (stored) await write({ kind: 'delete', path: movement });
          } else if (stored) await write({ kind: 'update', path: movement, data: { item_price: owed } });
          // Add the fee to the user's list, unless it was already paid before this trigger ran.
          else if (currentItem.is_paid !== true) {
            const fee = { id: item, paymentCase, item: path, number: currentItem[numberKey], price: owed };
            const data = newMovement({ ...fee, isOfProvider: isOfProvider?.(currentItem) });
            await write({ kind: 'replace', path: movement, data });
          }
        });
      },
    },
  ];
});
