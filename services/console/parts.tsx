// What the sections draw their pages with.

import type { IconDefinition } from '@fortawesome/free-solid-svg-icons';
import type { ReactNode } from 'react';
import { useTexts } from '../drawnPages/language.ts';

export function Icon({ of: { icon } }: { of: IconDefinition }) {
  const [width, height, , , shape] = icon;
  return (
    <svg className="icon" viewBox={`0 0 ${width} ${height}`} aria-hidden="true">
      {[shape].flat().map((path) => (
        <path key={path} d={path} />
      ))}
    </svg>
  );
}

/** In place of a list without entries, or of a page that is not there. */
export function Empty({ children }: { children: ReactNode }) {
  return (
    <div className="empty">
      <img src="/services/pages/art/states/empty-list.svg" alt="" />
      <p>{children}</p>
    </div>
  );
}

export function Moment({ at }: { at: Date }) {
  const t = useTexts();
  const format = new Intl.DateTimeFormat(t('ar-SA-u-ca-gregory-nu-latn', 'en-GB'), {
    day: 'numeric',
    month: 'short',
    year: 'numeric',
    hour: 'numeric',
    minute: '2-digit',
    timeZone: 'Asia/Riyadh',
  });
  return <time dateTime={at.toISOString()}>{format.format(at)}</time>;
}

/** Something that cannot be undone: the first tap asks, the second does it. */
export function Delete({ action, children }: { action: string; children?: ReactNode }) {
  const t = useTexts();
  return (
    <details className="delete">
      <summary>{t('حذف', 'Delete')}</summary>
      <form method="post" action={action}>
        {children}
        <button type="submit" className="danger">
          {t('نعم، احذف نهائيًا', 'Yes, delete for good')}
        </button>
      </form>
    </details>
  );
}

export function NextPage({ href }: { href: string | undefined }) {
  const t = useTexts();
  if (!href) return null;
  return (
    <a className="next" href={href}>
      {t('التالي', 'Next')}
    </a>
  );
}
