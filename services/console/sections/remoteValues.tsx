// The remote configuration: values that administrators can change here and that the app fetches.

import { faSliders } from '@fortawesome/free-solid-svg-icons/faSliders';
import { Hono } from 'hono';
import { useTexts } from '../../serverPages/language.ts';
import { EmptyState } from '../components.tsx';
import type { Section } from '../Section.ts';

export const remoteValues: Section = {
  name: 'values',
  title: { ar: 'الإعدادات عن بُعد', en: 'Remote settings' },
  icon: faSliders,
  createPages: ({ config }) =>
    new Hono()
      .get('/', async (context) => context.render(<Values values={await config.all()} />))
      .post('/', async (context) => {
        const { key, value } = await context.req.parseBody();
        if (typeof key === 'string' && typeof value === 'string') await config.set(key, value.replaceAll('\r\n', '\n'));
        return context.redirect('/console/values?done');
      }),
};

function Values({ values }: { values: Record<string, string> }) {
  const t = useTexts();
  const entries = Object.entries(values).sort(([a], [b]) => a.localeCompare(b));
  return (
    <>
      <h1>{t('الإعدادات عن بُعد', 'Remote settings')}</h1>
      <p className="hint">
        {t('يأخذ التطبيق القيم الجديدة عند تشغيله التالي.', 'The app uses new values the next time it starts.')}
      </p>
      {entries.length === 0 && <EmptyState>{t('لا توجد قيم بعد.', 'No settings yet.')}</EmptyState>}
      {entries.map(([key, value]) => (
        <form key={key} method="post" className="card value">
          <input type="hidden" name="key" value={key} />
          <label htmlFor={key}>{key}</label>
          {value.length > 60 ? (
            <textarea id={key} name="value" rows={8} defaultValue={value} dir="auto" />
          ) : (
            <input id={key} name="value" defaultValue={value} dir="auto" />
          )}
          <button type="submit">{t('حفظ', 'Save')}</button>
        </form>
      ))}
    </>
  );
}
