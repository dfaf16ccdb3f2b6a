// The platform's bank accounts, a pending bank transfer, and the cards and fees of one user.

import type { StoredMap } from '#wire/values.ts';
import { newMovement } from '../payments/fees.ts';
import { mohammed } from './people.ts';
import type { Seed, SeedContext } from './Seed.ts';

const banks = [
  { id: 'fanar', ar: 'بنك الفنار', en: 'Fanar Bank', account: '608010167519', iban: 'SA5191000000608010167519' },
  { id: 'ghaima', ar: 'بنك الغيمة', en: 'Ghaima Bank', account: '204608015240', iban: 'SA8492000000204608015240' },
  { id: 'sunbula', ar: 'بنك السنبلة', en: 'Sunbula Bank', account: '120738440093', iban: 'SA9793000000120738440093' },
];

/** The user's fees for advertisements. Fees for orders are seeded together with the orders. */
const campaignFees: [campaign: string, paymentCase: string, daysAgo: number, isPaid?: boolean][] = [
  ['listing714', 'SpecialCampaign', 3, true],
  ['listing717', 'CampaignCommission', 19, true],
  ['listing718', 'CampaignCommission', 12],
];

async function fees({ read, daysAgo }: SeedContext): Promise<StoredMap[]> {
  const ofCampaigns = campaignFees.map(async ([id, paymentCase, days, isPaid = false]) => {
    const item = `campaigns/${id}`;
    const campaign = await read(item);
    if (!campaign) return [];
    const { campaign_number: number } = campaign;
    // Featuring has the same price for all advertisements. The commission is a percentage of the property's price.
    const price = paymentCase === 'SpecialCampaign' ? 0 : Number(campaign.price);
    const commission = price ? price * 0.025 : 150;
    const fee = newMovement({ id: `${id}fee`, paymentCase, item, number, price, date: daysAgo(days) });
    return [{ ...fee, commission, net_fees: price && price - commission, is_paid: isPaid }];
  });
  const paymentCase = 'MajorAdsPrices';
  const subscription = { id: paymentCase, paymentCase, item: `users/${mohammed}`, price: 1500, date: daysAgo(31) };
  return [...(await Promise.all(ofCampaigns)).flat(), newMovement(subscription)];
}

export const money: Seed = {
  name: 'money',
  async documents(context) {
    const { picture, daysAgo } = context;
    const documents: Record<string, StoredMap> = {};
    for (const fee of await fees(context)) documents[`users/${mohammed}/financial_movement/${fee.id}`] = fee;
    for (const { id, ar, en, account, iban } of banks)
      documents[`bank_account/${id}`] = {
        id,
        ar_name: ar,
        en_name: en,
        account_num: account,
        iban_num: iban,
        tax_num: '310284756100003',
        logo: await picture(`banks/${id}.svg`),
      };

    const year = daysAgo(0).toDate().getFullYear();
    const cards = [
      { name: 'visa', scheme: 'Visa', bin: '424242', last4: '4242', month: 9, year: year + 2 },
      { name: 'mastercard', scheme: 'Mastercard', bin: '543603', last4: '4444', month: 4, year: year + 3 },
    ];
    for (const { name, scheme, bin, last4, month, year } of cards)
      documents[`users/${mohammed}/payment_methods/${name}`] = {
        gateway: 'checkout',
        token: `tok_${name}`,
        id: `src_${name}`,
        owner_name: 'Mohammed Alqahtani',
        scheme,
        bin,
        last4,
        expiry_month: month,
        expiry_year: year,
        mobile: null,
      };

    documents['users/salmanalanazi/bank_transfer/fundingfee'] = {
      id: 'fundingfee',
      phone_num: '0500000007',
      full_name: 'سلمان العنزي',
      transfer_reason: 'رسوم طلب تمويل',
      payment_typ1: 'sell',
      payment_typ2: 'major',
      voucher_image: await picture('papers/receipt.jpg'),
      payment_case: 'OrderPrice',
      orderRef: 'orders/order607',
      amount: 150,
      originalAmount: 150,
      coupon: null,
      referenceNum: 73920418,
      currency: 'SAR',
      date_time: daysAgo(0.6),
    };
    return documents;
  },
};
