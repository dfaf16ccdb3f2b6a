import type { ReactNode } from 'react';
import { splitAtPhone } from '../localization/phoneNumbers.ts';

/**
 * What people have written, with their phone numbers from the left: between Arabic words the groups of "050 123 4567" would
 * change places, and people dial that. `<p dir="auto">{asWritten(comment)}</p>`
 */
export function asWritten(text = ''): ReactNode {
  const [before, phone, behind] = splitAtPhone(text) ?? [text];
  if (!phone) return text;
  return (
    <>
      {before}
      <bdo dir="ltr">{phone}</bdo>
      {asWritten(behind)}
    </>
  );
}
