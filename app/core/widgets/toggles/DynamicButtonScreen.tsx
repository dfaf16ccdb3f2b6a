import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { BackgroundScreen } from '../frames/BackgroundScreen.tsx';
import { TitleBar } from '../frames/TitleBar.tsx';
import { DynamicButton } from './DynamicButton.tsx';
import styles from './DynamicButtonScreen.module.css';
import type { TwoPages } from './DynamicButtonScreenProvider.ts';
import { SlidingPages } from './SlidingPages.tsx';

interface Props {
  title: string;
  provider: TwoPages;
  /** Of the first and of the second page. */
  labels: readonly [string, string];
  pages: readonly [ReactNode, ReactNode];
  showBackButton?: boolean;
  footer?: ReactNode;
}

/** Two pages under one title, and a toggle between them. Only the toggle turns them. */
export const DynamicButtonScreen = observer(function DynamicButtonScreen({
  title,
  provider,
  labels,
  pages,
  showBackButton,
  footer,
}: Props) {
  const header = (
    <>
      <TitleBar title={title} showBackButton={showBackButton} />
      <DynamicButton labels={labels} provider={provider} className={styles.toggle} />
    </>
  );
  return (
    <BackgroundScreen imageHeight={137} header={header} footer={footer}>
      <SlidingPages page={provider.currentPage}>{pages}</SlidingPages>
    </BackgroundScreen>
  );
});
