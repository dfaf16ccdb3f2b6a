import { observer } from 'mobx-react-lite';
import type { ComponentProps, ReactNode } from 'react';
import { BackgroundImageEnd, BackgroundScreen } from '../frames/BackgroundScreen.tsx';
import { TitleBar } from '../frames/TitleBar.tsx';
import { DynamicButton } from './DynamicButton.tsx';
import styles from './DynamicButtonScreen.module.css';
import type { TwoPages } from './DynamicButtonScreenProvider.ts';
import { SlidingPages } from './SlidingPages.tsx';

interface Props
  extends Pick<ComponentProps<typeof TitleBar>, 'title' | 'subtitle' | 'action' | 'leading' | 'showBackButton'> {
  /** Picture behind the title. Default: a town at night. */
  image?: string;
  provider: TwoPages;
  /** Labels of the first and the second page. */
  labels: readonly [string, string];
  pages: readonly [ReactNode, ReactNode];
  footer?: ReactNode;
}

/** Screen with a toggle that switches between two pages. The pages cannot be swiped. */
export const DynamicButtonScreen = observer(function DynamicButtonScreen({
  image,
  provider,
  labels,
  pages,
  footer,
  ...titleBarProps
}: Props) {
  const header = (
    <>
      <TitleBar {...titleBarProps} />
      <DynamicButton labels={labels} provider={provider} className={styles.toggle} />
    </>
  );
  return (
    <BackgroundScreen imageHeight={137} image={image} header={header} footer={footer} hasScrollingPages>
      <SlidingPages page={provider.currentPage} pageHeader={<BackgroundImageEnd image={image} />}>
        {pages}
      </SlidingPages>
    </BackgroundScreen>
  );
});
