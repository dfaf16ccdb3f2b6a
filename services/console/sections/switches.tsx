// Switches external services off, to test how the app copes without them.

import { faToggleOn } from '@fortawesome/free-solid-svg-icons/faToggleOn';
import { Hono } from 'hono';
import type { ExternalService } from '../../Services.ts';
import { type Text, useTexts } from '../../serverPages/language.ts';
import { externalServices } from '../../switches.ts';
import type { Section } from '../Section.ts';

const serviceNames: Record<ExternalService, Text> = {
  'national-sign-on': { ar: 'الدخول الوطني', en: 'National sign-on' },
  sms: { ar: 'شبكة الرسائل النصية', en: 'SMS network' },
  providers: { ar: 'مزودو الخدمات', en: 'Service providers' },
};

export const switches: Section = {
  name: 'switches',
  title: { ar: 'الخدمات الخارجية', en: 'External services' },
  icon: faToggleOn,
  createPages: ({ switches }) =>
    new Hono()
      .get('/', async (context) => {
        const states = await Promise.all(externalServices.map((service) => switches.isOn(service)));
        return context.render(<Switches states={states} />);
      })
      .post('/', async (context) => {
        const { service, turn } = await context.req.parseBody();
        const knownService = externalServices.find((one) => one === service);
        if (knownService) await switches.set(knownService, turn === 'on');
        return context.redirect('/console/switches?done');
      }),
};

function Switches({ states }: { states: boolean[] }) {
  const t = useTexts();
  return (
    <>
      <h1>{t('الخدمات الخارجية', 'External services')}</h1>
      <p className="hint">
        {t('أوقف خدمة لترى كيف يتصرف التطبيق بدونها.', 'Turn a service off to see how the app behaves without it.')}
      </p>
      {externalServices.map((service, n) => (
        <form key={service} method="post" className="card">
          <strong>{t(serviceNames[service].ar, serviceNames[service].en)}</strong>
          <div>{states[n] ? t('تعمل', 'On') : t('متوقفة', 'Off')}</div>
          <input type="hidden" name="service" value={service} />
          <button
            type="submit"
            name="turn"
            value={states[n] ? 'off' : 'on'}
            className={states[n] ? 'danger' : undefined}
          >
            {states[n] ? t('إيقاف', 'Turn off') : t('تشغيل', 'Turn on')}
          </button>
        </form>
      ))}
    </>
  );
}
