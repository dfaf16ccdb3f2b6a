// Signing in as somebody, without their phone.

import { faKey } from '@fortawesome/free-solid-svg-icons/faKey';
import { Hono } from 'hono';
import { useTexts } from '../language.ts';
import { ChoosePerson, listPeople, type Person } from '../people.tsx';
import type { Section } from '../Section.ts';

export const signInTokens: Section = {
  name: 'tokens',
  title: { ar: 'رموز الدخول', en: 'Sign-in tokens' },
  icon: faKey,
  pages: (services) =>
    new Hono()
      .get('/', async (context) => context.render(<Tokens people={await listPeople(services)} />))
      .post('/', async (context) => {
        const { uid } = await context.req.parseBody();
        const people = await listPeople(services);
        const person = people.find((one) => one.uid === uid);
        const token = person && (await services.identity.createCustomToken(person.uid));
        return context.render(<Tokens people={people} chosen={person?.uid} token={token} />);
      }),
};

function Tokens({
  people,
  chosen,
  token,
}: {
  people: Person[];
  chosen?: string | undefined;
  token?: string | undefined;
}) {
  const t = useTexts();
  return (
    <>
      <h1>{t('رموز الدخول', 'Sign-in tokens')}</h1>
      <p className="hint">
        {t(
          'يدخل الرمز إلى حساب الشخص مرة واحدة خلال خمس دقائق. ألصقه في صفحة تسجيل الدخول في التطبيق.',
          'A token opens the person’s account once, within five minutes. Paste it into the app’s sign-in page.',
        )}
      </p>
      <form method="post" className="card value">
        <ChoosePerson people={people} chosen={chosen} />
        {token && (
          <>
            <label htmlFor="token">{t('الرمز', 'Token')}</label>
            <input id="token" value={token} dir="ltr" readOnly />
          </>
        )}
        <button type="submit">{t('رمز جديد', 'New token')}</button>
      </form>
    </>
  );
}
