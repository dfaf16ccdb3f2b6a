// Errors that the app has reported, the latest first.

import { faBug } from '@fortawesome/free-solid-svg-icons/faBug';
import { Hono } from 'hono';
import { type Crash, deleteCrash, listCrashes } from '../../crashes/crashes.ts';
import { useTexts } from '../../serverPages/language.ts';
import { DeleteButton, EmptyState, FormattedTime } from '../components.tsx';
import type { Section } from '../Section.ts';

export const crashReports: Section = {
  name: 'crashes',
  title: { ar: 'تقارير الأعطال', en: 'Crash reports' },
  icon: faBug,
  createPages: ({ sql }) =>
    new Hono()
      .get('/', async (context) => context.render(<CrashList crashes={await listCrashes(sql)} />))
      .post('/:id/delete', async (context) => {
        await deleteCrash(sql, context.req.param('id'));
        return context.redirect('/console/crashes?done');
      }),
};

function CrashList({ crashes }: { crashes: Crash[] }) {
  const t = useTexts();
  return (
    <>
      <h1>{t('تقارير الأعطال', 'Crash reports')}</h1>
      {crashes.length === 0 && <EmptyState>{t('لم يتعطل شيء.', 'No crashes have been reported.')}</EmptyState>}
      <ul className="cards">
        {crashes.map((crash) => (
          <li key={crash.id}>
            <details>
              <summary>
                <strong>
                  <bdi>{crash.message}</bdi>
                </strong>
                <small>
                  <bdi>×{crash.times}</bdi> <FormattedTime time={crash.latest} />
                </small>
              </summary>
              <dl>
                <dt>{t('الصفحة', 'Page')}</dt>
                <dd>{crash.page}</dd>
                <dt>{t('الإصدار', 'Build')}</dt>
                <dd>{crash.build}</dd>
                <dt>{t('أول مرة', 'First seen')}</dt>
                <dd>
                  <FormattedTime time={crash.first} />
                </dd>
              </dl>
              <pre>{crash.stack}</pre>
              <DeleteButton action={`/console/crashes/${crash.id}/delete`} />
            </details>
          </li>
        ))}
      </ul>
    </>
  );
}
