// Sends a push message to all devices of a user.

import { faBell } from '@fortawesome/free-solid-svg-icons/faBell';
import { Hono } from 'hono';
import type { PushMessage } from '#wire/push.ts';
import { useTexts } from '../../serverPages/language.ts';
import { listPeople, type People, PersonSelect } from '../PersonSelect.tsx';
import type { Section } from '../Section.ts';

export const pushes: Section = {
  name: 'pushes',
  title: { ar: 'رسالة فورية', en: 'Push notification' },
  icon: faBell,
  createPages: (services) =>
    new Hono()
      .get('/', async (context) => context.render(<PushForm {...(await listPeople(services, context))} />))
      .post('/', async (context) => {
        const form = (await context.req.parseBody()) as Record<string, string>;
        await services.push.send(form.uid ?? '', toPushMessage(form));
        return context.redirect('/console/pushes?done');
      }),
};

function toPushMessage({ title = '', body = '', route = '', alarm }: Record<string, string>): PushMessage {
  // The app plays the sound for orders if any field of the message contains this text.
  const type = alarm ? 'main_order_details_screen' : '';
  return { notification: { title, body }, data: { route: route.trim(), type, hide: 'false', status: 'info' } };
}

function PushForm(page: People) {
  const t = useTexts();
  return (
    <>
      <h1>{t('رسالة فورية', 'Push notification')}</h1>
      <p className="hint">
        {t(
          'تظهر على أجهزة الشخص المفتوحة حالًا، وعلى غيرها عند فتح التطبيق.',
          'Devices on which the app is open show the notification immediately. Other devices show it when the app is opened.',
        )}
      </p>
      <form method="post" className="card">
        <PersonSelect {...page} />
        <label htmlFor="title">{t('العنوان', 'Title')}</label>
        <input id="title" name="title" dir="auto" />
        <label htmlFor="body">{t('النص', 'Text')}</label>
        <textarea id="body" name="body" rows={3} dir="auto" />
        <label htmlFor="route">{t('الصفحة التي تفتحها', 'Page to open')}</label>
        <input id="route" name="route" dir="ltr" placeholder="/order_details_screen?id=…" />
        <label>
          <input type="checkbox" name="alarm" /> {t('بصوت الطلبات', 'Play the sound for orders')}
        </label>
        <button type="submit">{t('إرسال', 'Send')}</button>
      </form>
    </>
  );
}
