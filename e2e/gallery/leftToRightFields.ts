/**
 * Fields with left-to-right text on Arabic pages: component, selector, text that is typed after taps beside the
 * existing text, and the resulting value.
 */
export const leftToRightFields = [
  ['RoundedTextField', 'input[inputmode="decimal"]', '0', '12,500,000'],
  ['RoundedTextField', 'input[inputmode="tel"]', '9', '05123456789'],
  ['MyInfoFieldItem', 'input[type="email"]', 'a@b.co', 'a@b.co'],
] as const;
