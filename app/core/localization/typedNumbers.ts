// Numbers while people type them: what counts of a change, how it is grouped, and where the caret stands then.

import { getEnglishNumbersFromArabic } from './numbers.ts';

/** What stands in a field, and how many characters lie before the caret. */
export interface Typed {
  text: string;
  caret: number;
}

export interface NumberRules {
  /** Drops what is no digit. */
  digitsOnly?: boolean;
  /** It is counted with: it can have two decimals, and a unit that is pasted along is no part of it. */
  isAmount?: boolean;
  /** Lets a plus stay in front. */
  plus?: boolean;
  /** 1234567 as "1,234,567", 42424242 as "4242-4242". */
  group?: 'thousands' | 'card';
  /** With what groups the digits. What is too much goes where it was typed or pasted, never at the end of the field. */
  maxLength?: number;
}

/** What shows after a change of a field that held `before`. */
export function typedNumber(before: string, field: Typed, rules: NumberRules): Typed {
  let typed = { text: latin(field.text), caret: latin(field.text.slice(0, field.caret)).length };
  if (rules.isAmount) typed = withoutGroupingPoints(withoutUnit(typed));
  const hasComma = rules.isAmount && endsWithDecimalComma(before, typed.text);
  if (hasComma) typed.text = typed.text.replace(/,(?=[^,]*$)/, '.');
  if (rules.digitsOnly) typed = onlyNumber(typed, rules);
  const shown = () => (rules.group ? groupings[rules.group](before, typed) : typed);
  // A stored number can be longer than what may be typed. It can get shorter step by step.
  const longest = Math.max(rules.maxLength ?? Number.POSITIVE_INFINITY, before.length);
  const isTooLong = ({ text }: Typed) =>
    text.length > longest || (rules.isAmount && decimalsIn(text) > Math.max(2, decimalsIn(before)));
  while (typed.caret > 0 && isTooLong(shown())) typed = withoutLast(typed);
  const { text, caret } = shown();
  return { text: hasComma ? text.replace('.', ',') : text, caret };
}

/** What an amount is that shows as "412,5" or "412.": "412.5", and "412". */
export function amountIn(shown: string, kind?: 'decimal' | 'whole'): string {
  return shown.replace(kind === 'whole' ? /(\.|,(?!\d{3}))\d*$/ : /[.,]$/, '').replace(/,(?=\d{1,2}$)/, '.');
}

const decimalsIn = (text: string) => text.split('.')[1]?.length ?? 0;

/**
 * Many type a comma for the point, and others the commas of the thousands. Three digits tell which it was: "412,5" has a
 * decimal, and "412,500" has none. What is left of a group when somebody deletes its digits has none either.
 */
function endsWithDecimalComma(before: string, text: string): boolean {
  const isNew = text.split(',').length > before.split(',').length;
  return /,(?!\d{3}\W*$)\d*\W*$/.test(text) && (isNew || /,\d{0,2}$/.test(before));
}

/** Numbers that are copied from Arabic texts have separators of their own, and often invisible marks around them. */
function latin(text: string): string {
  return getEnglishNumbersFromArabic(text)
    .replaceAll('\u066b', '.')
    .replace(/[\u060c\u066c]/g, ',')
    .replace(/\p{Cf}/gu, '');
}

function withoutLast({ text, caret }: Typed): Typed {
  return { text: text.slice(0, caret - 1) + text.slice(caret), caret: caret - 1 };
}

/** Units have points and digits of their own, as in "ر.س 1,500" and "450m2". */
function withoutUnit({ text, caret }: Typed): Typed {
  const number = text
    .slice(0, caret)
    .replace(/^\D*\p{L}\D*/u, '')
    .replace(/\p{L}.*/su, '');
  return { text: number + text.slice(caret), caret: number.length };
}

/** Some group the thousands by points, as in "1.500.000". */
function withoutGroupingPoints({ text, caret }: Typed): Typed {
  if (!/\.\d{3}\./.test(text)) return { text, caret };
  const whole = text.replace(/\.(?=\d{3}(?!\d))/g, '');
  return { text: whole, caret: whole.length - (text.length - caret) };
}

/** Commas stay as long as the thousands are grouped: the caret is counted with them. */
function onlyNumber({ text, caret }: Typed, { isAmount, plus, group }: NumberRules): Typed {
  const other = group === 'thousands' ? /[^\d,]/g : /\D/g;
  const numberOf = (piece: string) => {
    const [whole, ...fractions] = isAmount ? piece.split('.') : [piece];
    const digits = [whole, fractions.join('')].map((part = '') => part.replace(other, ''));
    return (plus && /^\s*\+/.test(piece) ? '+' : '') + digits.join(fractions.length ? '.' : '');
  };
  return { text: numberOf(text), caret: numberOf(text.slice(0, caret)).length };
}

const groupings = {
  /** The caret keeps the digits that follow it, and stays on its side of a comma. */
  thousands(before: string, typed: Typed): Typed {
    const plain = typed.text.replaceAll(',', '');
    // A comma that was deleted stays away, or else nobody gets past it.
    if (plain === before.replaceAll(',', '') && typed.text.length < before.length) return typed;

    const [whole = '', ...fraction] = plain.split('.');
    const text = [whole.replace(/\d(?=(?:\d{3})+$)/g, '$&,'), ...fraction].join('.');
    const after = typed.text.slice(typed.caret);
    let caret = text.length;
    for (let digits = after.replaceAll(',', '').length; digits > 0; caret--) if (text[caret - 1] !== ',') digits--;
    return { text, caret: after.startsWith(',') && text[caret - 1] === ',' ? caret - 1 : caret };
  },

  /** The caret stays behind the same digit. */
  card(_before: string, typed: Typed): Typed {
    const { text, caret } = onlyNumber(typed, {});
    return { text: text.replace(/\d{4}(?=\d)/g, '$&-'), caret: caret + Math.floor(Math.max(0, caret - 1) / 4) };
  },
};
