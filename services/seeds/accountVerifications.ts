// Two requests for account verification: one that was approved long ago, and one that is pending.

import type { StoredMap } from '#wire/values.ts';
import { newMovement } from '../payments/fees.ts';
import { verificationPrice } from './fees.ts';
import { personOf, phoneOf } from './people.ts';
import type { Seed } from './Seed.ts';

type Request = {
  uid: string;
  identification: string;
  /** A file in `pictures/papers/`, without its extension. */
  picture: string;
  daysAgo: number;
  isAccepted: boolean;
};

const requests: Request[] = [
  {
    uid: 'mohammedalqahtani',
    identification: '1000000001',
    picture: 'identity',
    daysAgo: 33,
    isAccepted: true,
  },
  {
    uid: 'rawafidalsharq',
    identification: '2050138427',
    picture: 'commercial-register',
    daysAgo: 0.5,
    isAccepted: false,
  },
];

export const accountVerifications: Seed = {
  name: 'accountVerifications',
  async documents({ picture, daysAgo }) {
    const documents: Record<string, StoredMap> = {};
    for (const { uid, identification, picture: papers, daysAgo: days, isAccepted } of requests) {
      const person = personOf(uid);
      const id = `${uid}request`;
      const item = `verification/${id}`;
      documents[item] = {
        id,
        uid,
        customerName: person.name,
        customerPhone: phoneOf(person),
        user_type: 'user',
        identification_number: identification,
        identificationImage: await picture(`papers/${papers}.jpg`),
        certificate_image: null,
        date_time: daysAgo(days),
        price: verificationPrice,
        is_paid: true,
        is_pending: false,
        is_approved: isAccepted,
      };
      const fee = { id, paymentCase: 'AccountVerification', item, price: verificationPrice, date: daysAgo(days) };
      documents[`users/${uid}/financial_movement/${id}`] = { ...newMovement(fee), is_paid: true };
    }
    return documents;
  },
};
