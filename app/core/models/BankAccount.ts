import { text } from './fields.ts';
import { record } from './record.ts';

/** An account of the marketplace, to transfer fees to. */
export class BankAccount extends record({
  id: text('id').orDocumentId(),
  accountNum: text('account_num'),
  ibanNum: text('iban_num'),
  taxNum: text('tax_num'),
  /** The address of the bank's logo. */
  logo: text('logo'),
}) {}
