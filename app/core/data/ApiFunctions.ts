// Calls service functions whose parameters are passed in the query string.

import { callQueryFunction } from '#platform/functions.ts';
import { remoteConfig } from '#platform/remoteConfig.ts';
import { hasErrorCode } from '#wire/documents.ts';
import type { Json } from '#wire/encoding.ts';
import { storagePrefix } from '#wire/files.ts';
import { Coupon } from '../models/Coupon.ts';
import type { PaymentRequest } from '../models/PaymentRequest.ts';
import { AuthService } from './AuthService.ts';

type Notice = { userId: string; clientId: string; title: string; body?: string; action?: string };

export class ApiFunctions {
  static readonly instance = new ApiFunctions();

  /**
   * Sends a notification to the signed-in user. The service refuses the request unless `userId` and `clientId` are both
   * the uid of this user. `action` is the route to open when the notification is tapped.
   */
  async sendingNotification({ userId, clientId, title, body = '', action = '' }: Notice): Promise<void> {
    await callQueryFunction('sendNotification', { user_id: userId, client_id: clientId, title, body, action });
  }

  /** Watermarks an uploaded video. Returns the URL of the new version, or "" when the video stays unchanged. */
  async uploadUrlToAddWaterMark(storagePath: string): Promise<string> {
    const response = await callQueryFunction('water_mark/', { path: storagePrefix + storagePath });
    const { result = '' } = Object(response);
    if (typeof result !== 'string') throw new TypeError('The watermark service returned no address.');
    return result;
  }

  /** Looks up a coupon code. Undefined when the code is not valid. Retries once after a lost connection. */
  async getCouponDiscount(couponCode: string): Promise<Coupon | undefined> {
    const query = { coupon_code: couponCode, user_id: AuthService.instance.signedInUid() };
    const requestDiscount = () => postToPayments('get_coupon_discount', query, false);
    const response = await requestDiscount().catch((error) =>
      hasErrorCode(error, 'offline') ? requestDiscount() : Promise.reject(error),
    );
    const coupon = Coupon.fromMap(Object(response));
    return coupon.status === 'fail' ? undefined : coupon.copy({ couponCode });
  }

  /**
   * Pays a fee that a coupon covers in full, and returns whether it is settled. Retries with the same `id` have no
   * further effect.
   */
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

/**
 * Calls a function of the payment server, whose address can change without a new build of the app. If `anyStatus` is
 * false, throws when the HTTP status is an error.
 */
async function postToPayments(path: string, query: Record<string, string>, anyStatus = true): Promise<Json> {
  // If the config cannot be refreshed, use the last known address.
  await remoteConfig.fetch({ olderThanSeconds: 5 }).catch(() => {});
  return callQueryFunction(path, query, { server: remoteConfig.text('baseServerURl'), anyStatus });
}
