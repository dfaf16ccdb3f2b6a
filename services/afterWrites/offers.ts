import type { Json } from '#wire/encoding.ts';
import type { StoredMap } from '#wire/values.ts';
import { notify } from '../notify.ts';
import { atStep, type OrderStep, underWay } from '../orderSteps.ts';
import { isChosen } from '../rules/orders.ts';
import type { Services, Trigger } from '../Services.ts';
import { numberIn } from '../search/numberIn.ts';
import { refresh } from './refresh.ts';

/** A provider accepts an order, the person approves one of those who did, and that one may still step back. */
export const offers: Trigger = {
  name: 'offers',
  path: 'orders/{order}/suggested_providers/{provider}',
  async run(services, { at: { order = '', provider = '' }, before, after }) {
    const status = after?.offer_status;
    if (status === before?.offer_status) return;
    if (status === 'accept') await offered(services, order);
    if (status === 'approved') await refresh(services, `orders/${order}`, async () => ({ provider_uid: provider }));
    // They may have stepped back and made another offer at once.
    if (isChosen(before) && !isChosen(after)) await lookAgain(services, order, provider);
  },
};

/** The person hears of the first offer alone, and of none on what they have cancelled. */
async function offered(services: Services, order: string): Promise<void> {
  const { user_uid, is_offered, order_status } = (await services.documents.read(`orders/${order}`)) ?? {};
  if (typeof user_uid !== 'string' || is_offered === true || order_status === 'cancelled_by_user') return;
  await notify(services, user_uid, {
    title: { ar: 'وصلك عرض على طلبك', en: 'You have an offer on your order' },
    body: { ar: 'اطّلع عليه واختر مزود الخدمة.', en: 'Have a look at it and choose your provider.' },
    action: `/nearest_offer_screen?id=${order}`,
    once: `${order}offered`,
  });
  await refresh(services, `orders/${order}`, async () => ({ is_offered: true }));
}

/** Whoever has named a price had accepted, and whoever gave a reason has stepped back since. */
const wasTurnedDown = ({ offer_status, price = null, reason_cancel }: StoredMap) =>
  offer_status === 'notAssigned' && Boolean(numberIn(price as Json)) && !reason_cancel;

/** Without its provider an order waits for the person to choose again, also among those who were turned down for them. */
async function lookAgain(services: Services, order: string, provider: string): Promise<void> {
  const path = `orders/${order}`;
  const customer = await services.documents.transaction(async ({ read, query, write }) => {
    const { user_uid, provider_uid, order_status } = (await read(path)) ?? {};
    const offer = await read(`${path}/suggested_providers/${provider}`);
    const isTheirs = provider_uid === provider && underWay.includes(order_status as OrderStep);
    if (!isTheirs || isChosen(offer)) return undefined;
    const data = { provider_uid: null, has_lost_provider: true, ...atStep('draft') };
    await write({ kind: 'update', path, data });
    for (const offer of await query({ collection: `${path}/suggested_providers` }))
      if (wasTurnedDown(offer.data))
        await write({ kind: 'update', path: offer.path, data: { offer_status: 'accept' } });
    return user_uid;
  });
  if (typeof customer !== 'string') return;
  await notify(services, customer, {
    title: { ar: 'اعتذر مزود الخدمة عن طلبك', en: 'Your provider has stepped back' },
    body: { ar: 'اختر مزودًا من العروض على طلبك.', en: 'Choose again among the offers on your order.' },
    action: `/nearest_offer_screen?id=${order}`,
  });
}
