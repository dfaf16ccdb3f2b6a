// Functions of the services that take their values in the address.

import { postTo } from '#platform/functions.ts';
import { remoteConfig } from '#platform/remoteConfig.ts';
import { failedAs } from '#wire/documents.ts';
import type { Json } from '#wire/encoding.ts';
import { storagePrefix } from '#wire/files.ts';
import { Coupon } from '../models/Coupon.ts';
import type { PaymentRequest } from '../models/PaymentRequest.ts';
import { AuthService } from './AuthService.ts';

type Notice = { userId: string; clientId: string; title: string; body?: string; action?: string };

export class ApiFunctions {
  static readonly instance = new ApiFunctions();

  /** Writes a notification to the signed-in person, whose own id both ids must be. The action is a route to open. */
  async sendingNotification({ userId, clientId, title, body = '', action = '' }: Notice): Promise<void> {
    await postTo('sendNotification', { user_id: userId, client_id: clientId, title, body, action });
  }

  /** Answers the address of the marked video; empty when the video stays as it was uploaded. */
  async uploadUrlToAddWaterMark(storagePath: string): Promise<string> {
    const answer = await postTo('water_mark/', { path: storagePrefix + storagePath });
    const { result = '' } = Object(answer);
    if (typeof result !== 'string') throw new TypeError('The watermark service answered with no address.');
    return result;
  }

  /** What the code takes off. Absent when it is not valid. A lost question is asked once more. */
  async getCouponDiscount(couponCode: string): Promise<Coupon | undefined> {
    const query = { coupon_code: couponCode, user_id: AuthService.instance.signedInUid() };
    const ask = () => postToPayments('get_coupon_discount', query, false);
    const answer = await ask().catch((error) => (failedAs(error, 'offline') ? ask() : Promise.reject(error)));
    const coupon = Coupon.fromMap(Object(answer));
    return coupon.status === 'fail' ? undefined : coupon.copy({ couponCode });
  }

  /** Records a payment that a coupon covers, once for each id. Answers whether it is settled now. */
  async payZeroAmount({
    originalAmount,
    couponCode,
    ...request
  }: Omit<PaymentRequest, 'amount'> & { id: string }): Promise<boolean> {
    const query = {
      amount: '0',
      currency: 'SAR',
      sourceId: 'null',
      reference: request.reference,
      orderPath: request.orderPath,
      walletRecharge: 'false',
      payment_case: request.paymentCase,
      coupon: `${couponCode ?? null}`,
      original_amount: `${originalAmount}`,
      uid: AuthService.instance.signedInUid(),
      id: request.id,
    };
    return Object(await postToPayments('payment_on_thefly/', query)).result === 'success';
  }
}

/** Where the functions of payments answer may change without a new build. */
async function postToPayments(path: string, query: Record<string, string>, anyStatus = true): Promise<Json> {
  // Without the newest address the last one may still be right.
  await remoteConfig.fetch({ olderThanSeconds: 5 }).catch(() => {});
  return postTo(path, query, { server: remoteConfig.text('baseServerURl'), anyStatus });
}
