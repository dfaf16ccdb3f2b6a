/** What banks say of a payment. */
export const codes = {
  cancelledByCustomer: '20017',
  inProgress: '20009',
  invalidTransaction: '20012',
  notAccepted: '20005',
  insufficientFunds: '20051',
  cardExpired: '20054',
};
