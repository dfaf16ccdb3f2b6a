// SMS messages to users, which are shown here instead of being sent.

import { faCommentSms } from '@fortawesome/free-solid-svg-icons/faCommentSms';
import { Hono } from 'hono';
import { listCodes, type SentCode } from '../../codes/codes.ts';
import { type Text, useTexts } from '../../serverPages/language.ts';
import { EmptyState, FormattedTime } from '../components.tsx';
import type { Section } from '../Section.ts';

export const sms: Section = {
  name: 'sms',
  title: { ar: 'الرسائل النصية', en: 'SMS messages' },
  icon: faCommentSms,
  createPages: ({ sql, address }) =>
    new Hono().get('/', async (context) =>
      context.render(<MessageList codes={await listCodes(sql)} host={new URL(address).hostname} />),
    ),
};

const stateNames: Record<SentCode['state'], Text> = {
  waiting: { ar: 'بانتظار إدخاله', en: 'Not used yet' },
  used: { ar: 'استُخدم', en: 'Used' },
  expired: { ar: 'انتهت صلاحيته', en: 'Expired' },
};

function MessageList({ codes, host }: { codes: SentCode[]; host: string }) {
  const t = useTexts();
  return (
    <>
      <h1>{t('الرسائل النصية', 'SMS messages')}</h1>
      <p className="hint">
        {t(
          'تصل الرسائل هنا وحدها. انقر على رسالة لنسخ رمزها.',
          'New messages appear automatically. Tap a message to copy its code.',
        )}
      </p>
      <div id="messages" data-refresh>
        {codes.length === 0 && <EmptyState>{t('لم تُرسل أي رسالة بعد.', 'No messages have been sent yet.')}</EmptyState>}
        <ul className="cards">
          {codes.map(({ id, number, code, sent, state }) => (
            <li key={id}>
              <button type="button" className={`message ${state}`} data-copied={t('نُسخ الرمز', 'Copied')}>
                <small>
                  <bdi>{number}</bdi>
                  <FormattedTime time={sent} />
                </small>
                <span>
                  <bdi>
                    رمزك في فورلن: <strong>{code}</strong>
                  </bdi>
                  <br />
                  <bdi>Your Vorlen code: {code}</bdi>
                </span>
                {/* Tells the phone which site the code is for, so that it can fill in the code. */}
                <code>{`@${host} #${code}`}</code>
                <small className="state">{t(stateNames[state].ar, stateNames[state].en)}</small>
              </button>
            </li>
          ))}
        </ul>
      </div>
    </>
  );
}
