// Components that the sections share.

import type { IconDefinition } from '@fortawesome/free-solid-svg-icons';
import type { ReactNode } from 'react';
import { useTexts } from '../serverPages/language.ts';

export function Icon({ icon: { icon } }: { icon: IconDefinition }) {
  const [width, height, , , shape] = icon;
  return (
    <svg className="icon" viewBox={`0 0 ${width} ${height}`} aria-hidden="true">
      {[shape].flat().map((path) => (
        <path key={path} d={path} />
      ))}
    </svg>
  );
}

/** Shown in place of an empty list or a missing page. */
export function EmptyState({ children }: { children: ReactNode }) {
  return (
    <div className="empty">
      <img src="/services/pages/art/states/empty-list.svg" alt="" />
      <p>{children}</p>
    </div>
  );
}

export function FormattedTime({ time }: { time: Date }) {
  const t = useTexts();
  const format = new Intl.DateTimeFormat(t('ar-SA-u-ca-gregory-nu-latn', 'en-GB'), {
    day: 'numeric',
    month: 'short',
    year: 'numeric',
    hour: 'numeric',
    minute: '2-digit',
    timeZone: 'Asia/Riyadh',
  });
  return <time dateTime={time.toISOString()}>{format.format(time)}</time>;
}

/** For actions that cannot be undone: the first tap asks for confirmation, the second one deletes. */
export function DeleteButton({ action, children }: { action: string; children?: ReactNode }) {
  const t = useTexts();
  return (
    <details className="delete">
      <summary>{t('حذف', 'Delete')}</summary>
      <form method="post" action={action}>
        {children}
        <button type="submit" className="danger">
          {t('نعم، احذف نهائيًا', 'Yes, delete permanently')}
        </button>
      </form>
    </details>
  );
}

export function NextPageLink({ href }: { href: string | undefined }) {
  const t = useTexts();
  if (!href) return null;
  return (
    <a className="next" href={href}>
      {t('التالي', 'Next')}
    </a>
  );
}
