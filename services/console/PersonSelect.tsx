// A form field for choosing a user.

import type { Services } from '../Services.ts';
import { useTexts } from '../serverPages/language.ts';

export type Person = { uid: string; name: string };

/** The first 1000 users by name. */
export async function listPeople({ documents }: Services): Promise<Person[]> {
  const found = await documents.query({ collection: 'users', order: [{ key: 'full_name' }], limit: 1000 });
  return found.map(({ id, data: { full_name, phone_number } }) => {
    // Keeps the plus sign in front of the number, even next to an Arabic name.
    const phone = phone_number && `\u2066${phone_number}\u2069`;
    return { uid: id, name: [full_name, phone].filter(Boolean).join(' · ') || id };
  });
}

export function PersonSelect({ people, selectedUid }: { people: Person[]; selectedUid?: string | undefined }) {
  const t = useTexts();
  return (
    <>
      <label htmlFor="uid">{t('الشخص', 'Person')}</label>
      <select id="uid" name="uid" defaultValue={selectedUid} required>
        {people.map(({ uid, name }) => (
          <option key={uid} value={uid}>
            {name}
          </option>
        ))}
      </select>
    </>
  );
}
