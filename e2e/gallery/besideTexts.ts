/** Fields whose text runs from the left in Arabic too, what is typed after taps beside it, and what they hold then. */
export const besideTexts = [
  ['RoundedTextField', 'input[inputmode="decimal"]', '0', '12,500,000'],
  ['RoundedTextField', 'input[inputmode="tel"]', '9', '05123456789'],
  ['MyInfoFieldItem', 'input[type="email"]', 'a@b.co', 'a@b.co'],
] as const;
