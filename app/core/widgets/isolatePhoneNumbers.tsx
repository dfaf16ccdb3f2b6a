import type { ReactNode } from 'react';
import { splitAtPhone } from '../localization/phoneNumbers.ts';

/**
 * Renders text written by users, with phone numbers always from left to right. Within Arabic text, the groups of
 * "050 123 4567" would otherwise be displayed in reverse order, and people would dial the wrong number. The element
 * around the text sets the direction of the other words, usually with `dir="auto"`.
 */
export function isolatePhoneNumbers(text = ''): ReactNode {
  const [before, phone, after] = splitAtPhone(text) ?? [text];
  if (!phone) return text;
  return (
    <>
      {before}
      <bdo dir="ltr">{phone}</bdo>
      {isolatePhoneNumbers(after)}
    </>
  );
}
