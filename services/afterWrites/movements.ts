import type { Path } from '#wire/documents.ts';
import { type Stored, type StoredMap, Timestamp } from '#wire/values.ts';
import type { Trigger } from '../Services.ts';

type Fee = {
  id: string;
  paymentCase: string;
  /** The path of what is paid for. */
  item: Path;
  /** With its prefix, for what has one. */
  number?: Stored | undefined;
  price?: Stored | undefined;
  since?: Timestamp;
};

/** A fee as it stands on the list of whoever owes it. */
export function unpaid({ id, paymentCase, item, number, price, since = Timestamp.now() }: Fee): StoredMap {
  return {
    id,
    item_number: number ?? null,
    item_reference: item,
    item_price: price ?? null,
    commission: null,
    net_fees: null,
    payment_case: paymentCase,
    user_type: 'user',
    is_paid: false,
    date_time: since,
  };
}

type Charged = {
  paymentCase: string;
  /** Where the item says who pays, and how much. */
  payer: string;
  price: string;
  number?: string;
  isDue?(item: StoredMap): boolean;
};

const charged: Record<string, Charged> = {
  orders: {
    paymentCase: 'OrderPrice',
    payer: 'user_uid',
    price: 'offer_price',
    number: 'order_number',
    // Without a word about it an order is paid in cash, to the provider.
    isDue: ({ is_cash, offer_price }) => is_cash === false && Number(offer_price) > 0,
  },
  sponsored_ads: { paymentCase: 'SponsoredAdsPrice', payer: 'user_id', price: 'price', number: 'campaign_number' },
  verification: { paymentCase: 'AccountVerification', payer: 'uid', price: 'price' },
};

/**
 * What a person orders from the marketplace itself stands among their unpaid fees from the start. Until it is paid, the
 * fee follows what they correct.
 */
export const movements = Object.entries(charged).map(
  ([collection, { paymentCase, payer, price, number = '', isDue = () => true }]): Trigger => ({
    name: `movements-${collection}`,
    path: `${collection}/{item}`,
    async run({ documents }, { path, at: { item = '' }, before, after }) {
      const owedFor = (version: StoredMap) => (isDue(version) ? (version[price] ?? null) : undefined);
      const owed = after && owedFor(after);
      if (!after || (before && owed === owedFor(before))) return;
      // Under the item's own id there is one movement, however often this runs.
      const movement = `users/${after[payer]}/financial_movement/${item}`;
      await documents.transaction(async ({ read, write }) => {
        const stored = await read(movement);
        if (stored?.is_paid === true) return;
        if (owed === undefined) {
          if (stored) await write({ kind: 'delete', path: movement });
        } else if (stored) await write({ kind: 'update', path: movement, data: { item_price: owed } });
        else {
          const data = unpaid({ id: item, paymentCase, item: path, number: after[number], price: owed });
          await write({ kind: 'replace', path: movement, data });
        }
      });
    },
  }),
);
