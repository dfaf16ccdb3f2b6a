// Choosing one of all who have an account, in a form.

import { useTexts } from '../drawnPages/language.ts';
import type { Services } from '../Services.ts';

export type Person = { uid: string; name: string };

/** By their names. */
export async function listPeople({ documents }: Services): Promise<Person[]> {
  const found = await documents.query({ collection: 'users', order: [{ key: 'full_name' }], limit: 1000 });
  return found.map(({ id, data: { full_name, phone_number } }) => {
    // Its plus stays in front beside an Arabic name too.
    const phone = phone_number && `\u2066${phone_number}\u2069`;
    return { uid: id, name: [full_name, phone].filter(Boolean).join(' · ') || id };
  });
}

export function ChoosePerson({ people, chosen }: { people: Person[]; chosen?: string | undefined }) {
  const t = useTexts();
  return (
    <>
      <label htmlFor="uid">{t('الشخص', 'Person')}</label>
      <select id="uid" name="uid" defaultValue={chosen} required>
        {people.map(({ uid, name }) => (
          <option key={uid} value={uid}>
            {name}
          </option>
        ))}
      </select>
    </>
  );
}
