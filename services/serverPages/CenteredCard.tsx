import type { ReactNode } from 'react';
import { Head } from './renderPage.tsx';

type CenteredCardProps = {
  title: string;
  /** Path that the button opens. */
  path: string;
  button: string;
  children?: ReactNode;
};

/** A card in the middle of the page with a single button. */
export function CenteredCard({ title, path, button, children }: CenteredCardProps) {
  return (
    <>
      <Head title={title} />
      <body className="door">
        <form action={path} className="card">
          <img src="/services/pages/art/logo/logo.svg" alt="" />
          <h1>{title}</h1>
          {children}
          <button type="submit">{button}</button>
        </form>
      </body>
    </>
  );
}
