// Promo codes. They are documents that no app can read: one has to know them.

import { ServiceError } from '#wire/documents.ts';
import type { Json } from '#wire/encoding.ts';
import type { Stored } from '#wire/values.ts';
import { tokenOf } from '../identity/identity.ts';
import type { Documents, Services } from '../Services.ts';

type Coupon = { coupon_type: string; coupon_amount: number };

/** Apps send the text "null" when there is none. */
export function couponIn(given: Json | undefined): string | null {
  return typeof given === 'string' && given !== 'null' ? given : null;
}

/** People type them as they like. */
export async function findCoupon({ read }: Pick<Documents, 'read'>, code: Stored | undefined) {
  const id = `${code ?? ''}`.trim().toUpperCase();
  return /^[A-Z0-9]+$/.test(id) ? ((await read(`coupons/${id}`)) as Coupon | undefined) : undefined;
}

export function answerCoupons({ http, identity, documents }: Services): void {
  http.post('/services/functions/get_coupon_discount', async (context) => {
    const { uid } = await identity.callerOf(tokenOf(context));
    const { coupon_code, user_id } = context.req.query();
    if (!uid || user_id !== uid) throw new ServiceError('refused', 'People ask for their own discount.');
    const coupon = await findCoupon(documents, coupon_code);
    const { coupon_type = null, coupon_amount = null } = coupon ?? {};
    return context.json({ coupon_type, coupon_amount, status: coupon ? 'success' : 'fail' });
  });
}
