/** Converts Arabic, Persian and Urdu digits to Latin digits. Stored numbers only contain Latin digits. */
export function getEnglishNumbersFromArabic(text = ''): string {
  return text.replace(/[\u0660-\u0669\u06f0-\u06f9]/g, (digit) => String(digit.charCodeAt(0) % 16));
}

/** Parses a number such as "1,250". Returns undefined if the text is not a number. */
export function parseNumber(text: string | undefined): number | undefined {
  const plain = getEnglishNumbersFromArabic(text).replaceAll(',', '').trim();
  const number = Number(plain);
  return plain && Number.isFinite(number) ? number : undefined;
}

const decimalFormat = new Intl.NumberFormat('en', { maximumFractionDigits: 3 });

/** Formats a price, for example as "1,250,000.5". The format is the same in Arabic and English. */
export function decimalNumber(number: number): string {
  return decimalFormat.format(number);
}

const amountFormat = new Intl.NumberFormat('en', { minimumFractionDigits: 1, maximumFractionDigits: 2 });

/** Formats an amount with one or two decimals: "1,250.0", "12.34". The format is the same in Arabic and English. */
export function formatAmount(number: number): string {
  return amountFormat.format(number);
}
