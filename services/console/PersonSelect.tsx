// A form field for choosing a user.

import type { Context } from 'hono';
import type { Services } from '../Services.ts';
import { useTexts } from '../serverPages/language.ts';

/** A page of users, and the URL of the next page. */
export type People = { people: { uid: string; name: string }[]; next: string | undefined };

const pageSize = 1000;

/** Lists users by name. The query parameter `skip` is the number of users on earlier pages. */
export async function listPeople({ sql }: Services, { req }: Context): Promise<People> {
  const skip = Number(req.query('skip')) || 0;
  const found = await sql.query<{ uid: string; name: string | null; phone: string | null }>(
    `SELECT id AS uid, data->>'full_name' AS name, data->>'phone_number' AS phone FROM documents
     WHERE collection = 'users' ORDER BY data->'full_name', id LIMIT $1 OFFSET $2`,
    [pageSize + 1, skip],
  );
  const people = found.slice(0, pageSize).map(({ uid, name, phone }) => ({
    uid,
    // Isolates the text direction, so that the plus sign stays in front of the number next to an Arabic name.
    name: [name, phone && `\u2066${phone}\u2069`].filter(Boolean).join(' · ') || uid,
  }));
  return { people, next: found.length > pageSize ? `?skip=${skip + pageSize}` : undefined };
}

export function PersonSelect({ people, next, selectedUid }: People & { selectedUid?: string | undefined }) {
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
      {next && <a href={next}>{t('أشخاص آخرون', 'More people')}</a>}
    </>
  );
}
