// Estimates how much a user could borrow to buy a home, and what the loan would cost, before they ask a bank.

import { callable } from './Callable.ts';

/** Yearly interest rate in percent. */
const percentage = 4.25;
const monthly = percentage / 100 / 12;
/** Largest share of an income that can go into the payments for all debts together. */
const mostOfIncome = 0.45;
const mostOfPrice = 0.9;
const mostMonths = 300;
const lastAge = 65;

/** The loan that is paid back by paying one riyal a month for this many months. */
const worthOf = (months: number) => (1 - (1 + monthly) ** -months) / monthly;

export const calculateFund = callable({
  name: 'calculateFund',
  region: 'us-central1',
  signedIn: false,
  takes: {
    funding_service: 'text',
    salary_net: 'number',
    salary_total: 'number',
    building_price: 'number',
    financial_obligations: 'number',
    user_age: 'number',
    work_type: 'text',
    funding_type: 'text',
    nationality_type: 'text',
    first_building: 'truth',
    supported_from_ministry: 'truth',
  },
  async run(_, { given }) {
    // Each lender has its own form. Ignore values from the other lender's form, which may have been filled in before.
    const isShl = given.funding_service === 'shl';
    const income = isShl ? given.salary_net : given.salary_total;
    const owed = isShl ? given.financial_obligations : 0;
    const price = isShl ? 0 : given.building_price;
    const months = Math.max(0, Math.min(mostMonths, Math.floor((lastAge - given.user_age) * 12)));
    const affordable = Math.max(0, income * mostOfIncome - owed) * worthOf(months);
    const total = price > 0 ? Math.min(affordable, price * mostOfPrice) : affordable;
    // Without a price, the advance payment can only be given as a percentage.
    const ownShare = total > 0 ? 1 - mostOfPrice : 1;
    const advance = price > 0 ? `${Math.round(price - total)}` : `${Math.round(ownShare * 100)}%`;
    return {
      total_fund: Math.round(total),
      monthly_installment: total > 0 ? Math.round(total / worthOf(months)) : 0,
      duration_of_funding: total > 0 ? months : 0,
      advance_payment: advance,
      percentage: `${percentage}%`,
    };
  },
});
