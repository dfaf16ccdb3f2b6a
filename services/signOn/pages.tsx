// The pages of the national sign-on.

import type { Context } from 'hono';
import { ExternalServicePage } from '../serverPages/ExternalServicePage.tsx';
import { type Text, useTexts } from '../serverPages/language.ts';
import { renderPage } from '../serverPages/renderPage.tsx';
import type { ReturningPerson } from './returning.ts';

export function renderPersonChoice(context: Context, people: ReturningPerson[]) {
  return renderPage(context, <PersonChoicePage people={people} />);
}

type Result = 'signed-on' | 'cancelled' | 'expired';

export function renderResult(context: Context, result: Result) {
  if (result === 'expired') context.status(410);
  return renderPage(context, <ResultPage result={result} nonce={context.get('secureHeadersNonce')} />);
}

const accounts: Record<ReturningPerson['account'], Text> = {
  open: { ar: 'لديه حساب', en: 'Has an account' },
  blocked: { ar: 'حسابه موقوف', en: 'Account suspended' },
  none: { ar: 'بلا حساب', en: 'No account' },
};

function PersonChoicePage({ people }: { people: ReturningPerson[] }) {
  const t = useTexts();
  return (
    <ExternalServicePage logo="national-sign-on" title={t('من أنت؟', 'Who are you?')}>
      <p>{t('يطلب تطبيق فورلن التحقق من هويتك.', 'The Vorlen app is asking you to verify your identity.')}</p>
      <form method="post">
        <button type="submit" name="person" value="new-citizen">
          {t('مواطن جديد', 'New citizen')}
          <small>{t('يدخل لأول مرة، برقم هوية جديد', 'First time here, with a new ID number')}</small>
        </button>
        <button type="submit" name="person" value="new-resident">
          {t('مقيم جديد', 'New resident')}
          <small>{t('يدخل لأول مرة، من بلد آخر', 'First time here, from another country')}</small>
        </button>
        {people.map(({ identity: { userid, arabicName, englishName }, account }) => (
          <button key={`${userid}`} type="submit" name="person" value={`${userid}`} className="light">
            {t(`${arabicName}`, `${englishName}`)}
            <small>
              <bdi>{`${userid}`}</bdi> · {t(accounts[account].ar, accounts[account].en)}
            </small>
          </button>
        ))}
        <button type="submit" className="plain">
          {t('إلغاء', 'Cancel')}
        </button>
      </form>
      <a className="other-language" href={t('?language=en', '?language=ar')} lang={t('en', 'ar')}>
        {t('English', 'العربية')}
      </a>
    </ExternalServicePage>
  );
}

function ResultPage({ result, nonce }: { result: Result; nonce: string | undefined }) {
  const t = useTexts();
  const title = {
    'signed-on': t('تم التحقق من هويتك', 'Your identity has been verified'),
    cancelled: t('تم الإلغاء', 'Cancelled'),
    expired: t('انتهت صلاحية هذه الصفحة', 'This page has expired'),
  }[result];
  return (
    <ExternalServicePage logo="national-sign-on" title={title}>
      <p>{t('عُد الآن إلى تطبيق فورلن.', 'You can now return to the Vorlen app.')}</p>
      {/* Browsers only close windows that a script has opened, such as the one opened by the app. */}
      {result !== 'expired' && <script nonce={nonce}>close()</script>}
    </ExternalServicePage>
  );
}
