// People write a name in many ways: with or without vowel signs and "the", with either kind of digits, and in English
// by ear. Folded, these are the same words.

import { kindWords } from '../marketWords.ts';
import { oneSpelling } from '../oneSpelling.ts';

const soundsAlike: [RegExp, string][] = [
  [/[^\p{L}\p{N}]+/gu, ' '],
  [/\b(?:al|el|an|ar|as|ash|at|ath|ad|adh|az) /g, ''],
  [/\b(?:al|el)(?=[a-z]{2})/g, ''],
  [/[ei]+/g, 'i'],
  [/[ou]+/g, 'u'],
  [/([a-z])\1/g, '$1'],
  [/h\b/g, ''],
];

/** The words of a name, or of what somebody typed. */
export function foldName(text: string): string[] {
  const words = soundsAlike
    .reduce((spelling, [written, one]) => spelling.replace(written, one), oneSpelling(text))
    .split(' ')
    .filter(Boolean);
  const names = words.filter((word) => !kindWords.includes(word));
  return (names.length > 0 ? names : words).map((word) => word.replace(/^ال(?=\p{L})/u, ''));
}
