// What a payment changes, whichever way somebody pays.

import { type Path, ServiceError } from '#wire/documents.ts';
import type { StoredMap } from '#wire/values.ts';
import type { Services } from './Services.ts';

export type Payment = {
  /** Who pays. */
  uid: string;
  paymentCase: string;
  /** The path of the paid item; a subscription is paid for at the person's own document. */
  item: Path;
};

type PaidItem = {
  collection: string;
  /** The keys of the item that name who can owe it. */
  owedBy: string[];
  becomes: StoredMap;
};

const campaign = { collection: 'campaigns', owedBy: ['advertiser_uid'] };
const commission: PaidItem = { ...campaign, becomes: { is_paid: true } };
const order: PaidItem = { collection: 'orders', owedBy: ['user_uid', 'provider_uid'], becomes: { is_paid: true } };

/** By payment case. The others are subscriptions, with which nothing changes by itself. */
const paidItems: Record<string, PaidItem> = {
  CampaignCommission: commission,
  DeletedCampaignCommission: commission,
  // An advertisement's "is_paid" is about the commission alone.
  SpecialCampaign: { ...campaign, becomes: { campaign_type: 'special' } },
  OrderCommission: order,
  OrderPrice: order,
  SponsoredAdsPrice: { collection: 'sponsored_ads', owedBy: ['user_id'], becomes: { is_paid: true } },
  AccountVerification: { collection: 'verification', owedBy: ['uid'], becomes: { is_paid: true } },
};

/** The money has come. Settling again changes nothing. */
export async function settlePayment(services: Services, payment: Payment): Promise<void> {
  await change(services, payment, {
    item: { ...paidItems[payment.paymentCase]?.becomes, is_pending: false },
    movement: { is_paid: true, is_pending: false },
    verifiedPerson: { verification_in_progress: true },
  });
}

/** Somebody says to have paid what they owe, or it turned out otherwise. Nobody says so of what others owe. */
export async function setPaymentPending(services: Services, payment: Payment, isPending: boolean): Promise<void> {
  const pending = { is_pending: isPending };
  await change(services, payment, { item: pending, movement: pending, onlyOwed: true });
}

type Changes = { item: StoredMap; movement: StoredMap; verifiedPerson?: StoredMap; onlyOwed?: boolean };

async function change(services: Services, payment: Payment, changes: Changes): Promise<void> {
  const { uid, paymentCase, item: path } = payment;
  const { collection, owedBy = [] } = paidItems[paymentCase] ?? {};
  await services.documents.transaction(async ({ read, query, write }) => {
    if (collection) {
      const [place, , ...deeper] = path.split('/');
      const item = place === collection && deeper.length === 0 ? await read(path) : undefined;
      if (!item || (changes.onlyOwed && !owedBy.some((key) => item[key] === uid)))
        throw new ServiceError('missing', `There is nothing at "${path}" to pay for.`);
      await write({ kind: 'update', path, data: changes.item });
      if (paymentCase === 'AccountVerification' && changes.verifiedPerson)
        await write({ kind: 'update', path: `users/${item.uid}`, data: changes.verifiedPerson });
    }
    const movements = await query({
      collection: `users/${uid}/financial_movement`,
      where: [{ key: 'item_reference', is: 'equal', value: path }],
    });
    for (const { path, data } of movements)
      if (data.is_paid !== true && kindOf(data.payment_case) === kindOf(paymentCase))
        await write({ kind: 'update', path, data: changes.movement });
  });
}

/** An advertisement's commission stays one fee when the advertisement is deleted. */
function kindOf(paymentCase: unknown): unknown {
  return paymentCase === 'DeletedCampaignCommission' ? 'CampaignCommission' : paymentCase;
}
