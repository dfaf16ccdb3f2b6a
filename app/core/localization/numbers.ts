/** People type Arabic-Indic digits too; numbers are kept with Latin ones. */
export function getEnglishNumbersFromArabic(text = ''): string {
  return text.replace(/[\u0660-\u0669]/g, (digit) => String(digit.charCodeAt(0) - 0x0660));
}

const decimal = new Intl.NumberFormat('en', { maximumFractionDigits: 3 });

/** Such as "1,250,000.5": a price as people read it, in both languages. */
export function decimalNumber(number: number): string {
  return decimal.format(number);
}

const sum = new Intl.NumberFormat('en', { minimumFractionDigits: 1, maximumFractionDigits: 2 });

/** What is to be paid, in both languages: "1,250.0", and "12.34" where it needs both digits. */
export function sumText(number: number): string {
  return sum.format(number);
}

/** What stands in a field, and how many characters lie before the caret. */
export interface Typed {
  text: string;
  caret: number;
}

/** Groups the digits in thousands while they are typed. The caret keeps its distance from the end. */
export function groupThousands(before: string, typed: Typed): Typed {
  const plainBefore = before.replaceAll(',', '');
  let plain = typed.text.replaceAll(',', '');
  const separatorWasDeleted = before.endsWith(',') && before.length === typed.text.length + 1;
  if (separatorWasDeleted) plain = plain.slice(0, -1);
  if (plain === plainBefore) return typed;

  const [whole = '', ...fraction] = plain.split('.');
  const text = [whole.replace(/.(?=(?:.{3})+$)/gs, '$&,'), ...fraction].join('.');
  return { text, caret: Math.max(text.length - (typed.text.length - typed.caret), 0) };
}

/**
 * Drops what is no digit while numbers are typed, but for one decimal point, or a plus in front, where they can have one.
 * The caret stays between the digits between which it was.
 */
export function onlyDigits({ text, caret }: Typed, { decimals = false, plus = false } = {}): Typed {
  const numberOf = (piece: string) => {
    const [whole, ...fractions] = decimals ? piece.replaceAll('\u066b', '.').split('.') : [piece];
    const digits = [whole, fractions.join('')].map((part = '') => part.replace(/\D/g, ''));
    return (plus && /^\s*\+/.test(piece) ? '+' : '') + digits.join(fractions.length ? '.' : '');
  };
  return { text: numberOf(text), caret: numberOf(text.slice(0, caret)).length };
}

/** Four digits in a row while a card's number is typed: "4242-4242". The caret stays behind the same digit. */
export function groupCardNumber(typed: Typed): Typed {
  const { text, caret } = onlyDigits(typed);
  return { text: text.replace(/\d{4}(?=\d)/g, '$&-'), caret: caret + Math.floor(Math.max(0, caret - 1) / 4) };
}
