// Creates tokens to sign in as a user without their phone.

import { faKey } from '@fortawesome/free-solid-svg-icons/faKey';
import { Hono } from 'hono';
import { useTexts } from '../../serverPages/language.ts';
import { listPeople, type People, PersonSelect } from '../PersonSelect.tsx';
import type { Section } from '../Section.ts';

export const signInTokens: Section = {
  name: 'tokens',
  title: { ar: 'رموز الدخول', en: 'Sign-in tokens' },
  icon: faKey,
  createPages: (services) =>
    new Hono()
      .get('/', async (context) => context.render(<TokenForm {...(await listPeople(services, context))} />))
      .post('/', async (context) => {
        const { uid } = await context.req.parseBody();
        const page = await listPeople(services, context);
        const person = page.people.find((one) => one.uid === uid);
        const token = person && (await services.identity.createCustomToken(person.uid));
        return context.render(<TokenForm {...page} selectedUid={person?.uid} token={token} />);
      }),
};

function TokenForm({ token, ...choice }: People & { selectedUid?: string | undefined; token?: string | undefined }) {
  const t = useTexts();
  return (
    <>
      <h1>{t('رموز الدخول', 'Sign-in tokens')}</h1>
      <p className="hint">
        {t(
          'للبرامج التي تعمل باسم شخص: يدخل الرمز إلى حسابه مرة واحدة خلال خمس دقائق. في التطبيق يدخل الناس برقم الجوال، ويصل الرمز إلى الرسائل النصية هنا.',
          'For programs that act on behalf of a person. A token signs in to the account once, within five minutes. In the app, people sign in with their phone number, and the code appears here under “SMS messages”.',
        )}
      </p>
      <form method="post" className="card value">
        <PersonSelect {...choice} />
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
