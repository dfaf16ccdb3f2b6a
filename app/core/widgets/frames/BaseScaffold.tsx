// The standard screen:
//
//   <BaseScaffold title={tr('settings')} cards footer={<FooterBar>…</FooterBar>}>
//     <Card title={tr('terms')}>…</Card>
//     <AsyncView data={…}>{(accounts) => <Card>…</Card>}</AsyncView>
//   </BaseScaffold>
//
// `cards` adds padding to the page and gaps between its children: cards, form rows, or the items of a `<ul>`. A loading
// indicator or an empty-list message is centred on the page if it is the only child.
//
// For a screen with fields and one submit button, use `FormScreen`.

import type { ReactNode } from 'react';
import { BackgroundScreen } from './BackgroundScreen.tsx';
import { Cards } from './Cards.tsx';
import { TitleBar } from './TitleBar.tsx';

export interface ScaffoldProps {
  title: string;
  /** Shown at the end of the title bar, opposite the back button. */
  action?: ReactNode;
  /** Height of the header in tenths of a rem. */
  height?: number;
  children: ReactNode;
}

interface Props extends ScaffoldProps {
  cards?: boolean;
  footer?: ReactNode;
}

/** A screen with a title bar, a page and an optional footer. */
export function BaseScaffold({ title, action, height = 73, cards = false, children, footer }: Props) {
  return (
    <BackgroundScreen imageHeight={height} header={<TitleBar title={title} action={action} />} footer={footer}>
      {cards ? <Cards>{children}</Cards> : children}
    </BackgroundScreen>
  );
}
