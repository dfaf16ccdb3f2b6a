// The functions by which the app charges a saved card, or a card chosen in the wallet's payment sheet.

import { type Path, ServiceError } from '#wire/documents.ts';
import { type ArgumentsOf, callable } from '../functions/Callable.ts';
import type { Services, Transaction } from '../Services.ts';
import { askBank, type BankRequest } from './bank.ts';
import { findCard, redeemCardToken } from './cards.ts';
import { parseCouponCode } from './coupons.ts';
import { type Charge, parsePaymentId, paymentPath, startPayment } from './records.ts';

const chargeParameters = {
  amount: 'number',
  currency: 'text',
  reference: 'text',
  orderPath: 'text',
  walletRecharge: 'boolean',
  payment_case: 'text',
  coupon: 'any',
  original_amount: 'number',
} as const;

/** Returns the URL of the page on which the card's bank asks the payer to confirm. */
const requestCardPayment = callable({
  name: 'requestCardPayment',
  region: 'us-central1',
  requiresSignIn: true,
  parameters: { ...chargeParameters, sourceId: 'text', cvv: 'text', id: 'any' },
  async run(services, { uid, args }) {
    const { documents } = services;
    if (!/^\d{3}$/.test(args.cvv)) throw new ServiceError('invalid', 'The security code has three digits.');
    const card = await findCard(documents, uid, args.sourceId);
    if (!card) throw new ServiceError('missing', 'Card not found.');
    const { last4, mobile, expiry_month, expiry_year } = card.data;
    const requestFields = {
      last4: `${last4 ?? mobile}`.slice(-4),
      expiry: expiry_year ? { month: Number(expiry_month), year: Number(expiry_year) } : null,
      isConfirmed: false,
    };
    const charge = chargeOf(uid, args, 'card');
    const { payment, requestId } = await startCharge(
      services,
      charge,
      async () => requestFields,
      parsePaymentId(args.id),
    );
    const redirectLink = requestId ? `/services/payments/bank/${requestId}` : null;
    return { documentRef: payment, data: { redirectLink }, status: 'Pending' };
  },
});

/**
 * Charges a card that was chosen in the wallet's payment sheet. The payer has already confirmed there, so the bank does
 * not ask again.
 */
const requestApplePayPayment = callable({
  name: 'requestApplePayPayment',
  region: 'us-central1',
  requiresSignIn: true,
  parameters: { ...chargeParameters, token: 'text', id: 'any' },
  async run(services, { uid, args }) {
    const createRequest = async (documents: Transaction) => {
      const card = await redeemCardToken(documents, args.token, uid);
      if (!card) throw new ServiceError('invalid', 'This token was not issued by the wallet.');
      const { last4, expiry_month: month, expiry_year: year } = card;
      return { last4, expiry: { month, year }, isConfirmed: true };
    };
    const { payment } = await startCharge(
      services,
      chargeOf(uid, args, 'apple_pay'),
      createRequest,
      parsePaymentId(args.id),
    );
    return { result: 'success', documentRef: payment };
  },
});

export const charges = [requestCardPayment, requestApplePayPayment];

function chargeOf(uid: string, args: ArgumentsOf<typeof chargeParameters>, way: Charge['way']): Charge {
  if (args.currency !== 'SAR') throw new ServiceError('invalid', 'Payments can only be made in riyals.');
  const { amount, reference, orderPath: item, payment_case: paymentCase, original_amount: price } = args;
  return { uid, way, amount, reference, item, paymentCase, price, coupon: parseCouponCode(args.coupon) };
}

/**
 * Stores the payment and the request to its bank in one transaction. Returns the path of the payment and the id of the
 * request. If the payment already exists, it stays unchanged and the bank gets no second request.
 */
function startCharge(
  { documents }: Services,
  charge: Charge,
  createRequest: (documents: Transaction) => Promise<Pick<BankRequest, 'last4' | 'expiry' | 'isConfirmed'>>,
  id: string,
): Promise<{ payment: Path; requestId?: string }> {
  return documents.transaction(async (documents) => {
    const path = paymentPath(charge.uid, id);
    if (await documents.read(path)) return { payment: path };
    const payment = await startPayment(documents, id, charge);
    const requestId = await askBank(documents, { payment, amount: charge.amount, ...(await createRequest(documents)) });
    return { payment, requestId };
  });
}
