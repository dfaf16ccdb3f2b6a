import { observer } from 'mobx-react-lite';
import type { ComponentProps, ReactNode } from 'react';
import { BackgroundScreen, PictureEnd } from '../frames/BackgroundScreen.tsx';
import { TitleBar } from '../frames/TitleBar.tsx';
import { DynamicButton } from './DynamicButton.tsx';
import styles from './DynamicButtonScreen.module.css';
import type { TwoPages } from './DynamicButtonScreenProvider.ts';
import { SlidingPages } from './SlidingPages.tsx';

interface Props
  extends Pick<ComponentProps<typeof TitleBar>, 'title' | 'subtitle' | 'action' | 'leading' | 'showBackButton'> {
  /** Behind the title, unless it is the town. */
  image?: string;
  provider: TwoPages;
  /** Of the first and of the second page. */
  labels: readonly [string, string];
  pages: readonly [ReactNode, ReactNode];
  footer?: ReactNode;
}

/** Two pages under one title, and a toggle between them. Only the toggle turns them. */
export const DynamicButtonScreen = observer(function DynamicButtonScreen({
  image,
  provider,
  labels,
  pages,
  footer,
  ...bar
}: Props) {
  const header = (
    <>
      <TitleBar {...bar} />
      <DynamicButton labels={labels} provider={provider} className={styles.toggle} />
    </>
  );
  return (
    <BackgroundScreen imageHeight={137} image={image} header={header} footer={footer} hasPages>
      <SlidingPages page={provider.currentPage} top={<PictureEnd image={image} />}>
        {pages}
      </SlidingPages>
    </BackgroundScreen>
  );
});
