import type { ReactNode } from 'react';
import { Head } from './drawPage.tsx';

type Mark = 'bank-fanar' | 'apple-pay' | 'national-sign-on';

/**
 * A page of a simulated external service to which the app sends users, such as the payer's bank. `mark` is its logo.
 */
export function Site({ title, mark, children }: { title: string; mark?: Mark; children: ReactNode }) {
  return (
    <>
      <Head title={title} />
      <body className="site">
        <main>
          {mark && <img className={`mark ${mark}`} src={`/services/pages/art/stand-ins/${mark}.svg`} alt="" />}
          <h1>{title}</h1>
          {children}
        </main>
      </body>
    </>
  );
}
