// Estimates how much a user could borrow to buy a home, and what the loan would cost, before they ask a bank.

import { callable } from './Callable.ts';

/** Yearly interest rate in percent. */
const annualRatePercent = 4.25;
const monthlyRate = annualRatePercent / 100 / 12;
/** Largest share of an income that can go into the payments for all debts together. */
const maxIncomeShare = 0.45;
const maxPriceShare = 0.9;
const maxMonths = 300;
const maxAge = 65;

/** The loan that is paid back by paying one riyal a month for this many months. */
const loanPerMonthlyRiyal = (months: number) => (1 - (1 + monthlyRate) ** -months) / monthlyRate;

export const calculateFund = callable({
  name: 'calculateFund',
  region: 'us-central1',
  requiresSignIn: false,
  parameters: {
    funding_service: 'text',
    salary_net: 'number',
    salary_total: 'number',
    building_price: 'number',
    financial_obligations: 'number',
    user_age: 'number',
    work_type: 'text',
    funding_type: 'text',
    nationality_type: 'text',
    first_building: 'boolean',
    supported_from_ministry: 'boolean',
  },
  async run(_, { args }) {
    // Each lender has its own form. Ignore values from the other lender's form, which may have been filled in before.
    const isShl = args.funding_service === 'shl';
    const income = isShl ? args.salary_net : args.salary_total;
    const obligations = isShl ? args.financial_obligations : 0;
    const price = isShl ? 0 : args.building_price;
    const months = Math.max(0, Math.min(maxMonths, Math.floor((maxAge - args.user_age) * 12)));
    const affordable = Math.max(0, income * maxIncomeShare - obligations) * loanPerMonthlyRiyal(months);
    const loan = price > 0 ? Math.min(affordable, price * maxPriceShare) : affordable;
    // Without a price, the advance payment can only be given as a percentage.
    const advanceShare = loan > 0 ? 1 - maxPriceShare : 1;
    const advance = price > 0 ? `${Math.round(price - loan)}` : `${Math.round(advanceShare * 100)}%`;
    return {
      total_fund: Math.round(loan),
      monthly_installment: loan > 0 ? Math.round(loan / loanPerMonthlyRiyal(months)) : 0,
      duration_of_funding: loan > 0 ? months : 0,
      advance_payment: advance,
      percentage: `${annualRatePercent}%`,
    };
  },
});
