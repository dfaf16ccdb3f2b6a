/** People type Arabic digits too, or those of Persian and Urdu; numbers are kept with Latin ones. */
export function getEnglishNumbersFromArabic(text = ''): string {
  return text.replace(/[\u0660-\u0669\u06f0-\u06f9]/g, (digit) => String(digit.charCodeAt(0) % 16));
}

/** What a text such as "1,250" holds; nothing when that is no number. */
export function numberIn(text: string | undefined): number | undefined {
  const plain = getEnglishNumbersFromArabic(text).replaceAll(',', '').trim();
  const number = Number(plain);
  return plain && Number.isFinite(number) ? number : undefined;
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
