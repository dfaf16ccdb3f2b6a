import { faBars } from '@fortawesome/free-solid-svg-icons/faBars';
import type { ReactNode } from 'react';
import { useTexts } from '../serverPages/language.ts';
import { Head } from '../serverPages/renderPage.tsx';
import { Icon } from './components.tsx';
import type { Section } from './Section.ts';

function ConsoleHead({ title }: { title?: string }) {
  const t = useTexts();
  const name = t('لوحة فورلن', 'Vorlen console');
  return (
    <Head title={title ? `${title} · ${name}` : name}>
      <link rel="stylesheet" href="/console/assets/console.css" />
      <script src="/console/assets/console.js" defer />
    </Head>
  );
}

type LayoutProps = { sections: Section[]; current?: Section; isDone: boolean; children: ReactNode };

/** The header and the menu around all pages of the console. */
export function Layout({ sections, current, isDone, children }: LayoutProps) {
  const t = useTexts();
  return (
    <>
      <ConsoleHead title={current && t(current.title.ar, current.title.en)} />
      <body className="framed">
        <header className="bar">
          <a className="brand" href="/console">
            {t('لوحة فورلن', 'Vorlen console')}
          </a>
          <button type="button" popoverTarget="menu" aria-label={t('القائمة', 'Menu')}>
            <Icon icon={faBars} />
          </button>
        </header>
        <nav id="menu" className="menu" popover="auto">
          {sections.map((section) => (
            <a
              key={section.name}
              href={`/console/${section.name}`}
              aria-current={section === current ? 'page' : undefined}
            >
              <Icon icon={section.icon} />
              {t(section.title.ar, section.title.en)}
            </a>
          ))}
          <a className="language" href={t('?language=en', '?language=ar')} lang={t('en', 'ar')}>
            {t('English', 'العربية')}
          </a>
        </nav>
        <main>
          {isDone && <p className="done">{t('تم.', 'Done.')}</p>}
          {children}
        </main>
      </body>
    </>
  );
}
