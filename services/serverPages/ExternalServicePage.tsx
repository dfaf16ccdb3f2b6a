import type { ReactNode } from 'react';
import { Head } from './renderPage.tsx';

type Logo = 'bank-fanar' | 'apple-pay' | 'national-sign-on';

/** A page of a simulated external service to which the app sends users, such as the payer's bank. */
export function ExternalServicePage({ title, logo, children }: { title: string; logo?: Logo; children: ReactNode }) {
  return (
    <>
      <Head title={title} />
      <body className="site">
        <main>
          {logo && <img className={`mark ${logo}`} src={`/services/pages/art/stand-ins/${logo}.svg`} alt="" />}
          <h1>{title}</h1>
          {children}
        </main>
      </body>
    </>
  );
}
