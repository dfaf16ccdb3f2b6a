import type { ReactNode } from 'react';
import { BackgroundScreen } from './BackgroundScreen.tsx';
import { TitleBar } from './TitleBar.tsx';

interface Props {
  title: string;
  /** At the far end of the title bar. */
  action?: ReactNode;
  /** Of the header, in units of the design. */
  height?: number;
  children: ReactNode;
  footer?: ReactNode;
}

/** The standard screen: title bar, page and, where there is one, a footer. */
export function BaseScaffold({ title, action, height = 73, children, footer }: Props) {
  return (
    <BackgroundScreen imageHeight={height} header={<TitleBar title={title} action={action} />} footer={footer}>
      {children}
    </BackgroundScreen>
  );
}
