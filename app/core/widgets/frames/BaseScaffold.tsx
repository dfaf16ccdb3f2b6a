// The standard screen:
//
//   <BaseScaffold title={tr('settings')} cards footer={<FooterBar>…</FooterBar>}>
//     <Card title={tr('terms')}>…</Card>
//     <WhenRead reading={…}>{(accounts) => <Card>…</Card>}</WhenRead>
//   </BaseScaffold>
//
// With `cards` the page has room around it, and between what stands on it: cards, rows of a form, the items of a `<ul>`.
// While something is being read, or where there is nothing, the sign of it stands in the middle of the whole page.
// A screen with fields and one button is a `FormScreen`.

import type { ReactNode } from 'react';
import { BackgroundScreen } from './BackgroundScreen.tsx';
import { Cards } from './Cards.tsx';
import { TitleBar } from './TitleBar.tsx';

export interface ScaffoldProps {
  title: string;
  /** At the far end of the title bar. */
  action?: ReactNode;
  /** Of the header, in units of the design. */
  height?: number;
  children: ReactNode;
}

interface Props extends ScaffoldProps {
  cards?: boolean;
  footer?: ReactNode;
}

/** Title bar, page and, where there is one, a footer. */
export function BaseScaffold({ title, action, height = 73, cards = false, children, footer }: Props) {
  return (
    <BackgroundScreen imageHeight={height} header={<TitleBar title={title} action={action} />} footer={footer}>
      {cards ? <Cards>{children}</Cards> : children}
    </BackgroundScreen>
  );
}
