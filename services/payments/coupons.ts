// Promo codes. They are documents that apps cannot read, so users have to know the code.

import { ServiceError } from '#wire/documents.ts';
import type { Json } from '#wire/encoding.ts';
import type { Stored } from '#wire/values.ts';
import { tokenOf } from '../identity/identity.ts';
import type { Documents, Services } from '../Services.ts';

type Coupon = { coupon_type: string; coupon_amount: number };

/** Apps send the text "null" if there is no coupon. */
export function parseCouponCode(value: Json | undefined): string | null {
  return typeof value === 'string' && value !== 'null' ? value : null;
}

/** Finds a coupon by its code. Ignores upper and lower case, and spaces around the code. */
export async function findCoupon({ read }: Pick<Documents, 'read'>, code: Stored | undefined) {
  const id = `${code ?? ''}`.trim().toUpperCase();
  return /^[A-Z0-9]+$/.test(id) ? ((await read(`coupons/${id}`)) as Coupon | undefined) : undefined;
}

export function addCouponRoute({ http, identity, documents }: Services): void {
  http.post('/services/functions/get_coupon_discount', async (context) => {
    const { uid } = await identity.callerOf(tokenOf(context));
    const { coupon_code, user_id } = context.req.query();
    if (!uid || user_id !== uid) throw new ServiceError('refused', 'You can only request a discount for yourself.');
    const coupon = await findCoupon(documents, coupon_code);
    const { coupon_type = null, coupon_amount = null } = coupon ?? {};
    return context.json({ coupon_type, coupon_amount, status: coupon ? 'success' : 'fail' });
  });
}
