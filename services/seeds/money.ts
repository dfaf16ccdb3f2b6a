// The marketplace's bank accounts, one person's saved cards, and a bank transfer that somebody has to look at.

import type { StoredMap } from '#wire/values.ts';
import type { Seed } from './Seed.ts';

const banks = [
  { id: 'fanar', ar: 'بنك الفنار', en: 'Fanar Bank', account: '608010167519', iban: 'SA5191000000608010167519' },
  { id: 'ghaima', ar: 'بنك الغيمة', en: 'Ghaima Bank', account: '204608015240', iban: 'SA8492000000204608015240' },
  { id: 'sunbula', ar: 'بنك السنبلة', en: 'Sunbula Bank', account: '120738440093', iban: 'SA9793000000120738440093' },
];

export const money: Seed = {
  name: 'money',
  async documents({ picture, daysAgo }) {
    const documents: Record<string, StoredMap> = {};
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
      documents[`users/mohammedalqahtani/payment_methods/${name}`] = {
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
