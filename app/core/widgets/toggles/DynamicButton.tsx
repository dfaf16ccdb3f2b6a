import clsx from 'clsx';
import { observer } from 'mobx-react-lite';
import styles from './DynamicButton.module.css';
import type { TwoPages } from './DynamicButtonScreenProvider.ts';
import { PillTabs } from './PillTabs.tsx';

interface Props {
  /** Labels of the first and the second page. */
  labels: readonly [string, string];
  provider: TwoPages;
  className?: string;
}

/** Switches between the two pages of a screen. */
export const DynamicButton = observer(function DynamicButton({ labels, provider, className }: Props) {
  return (
    <PillTabs
      labels={labels}
      selectedIndex={provider.currentPage}
      onChange={(page) => (page === 0 ? provider.changeToPage1() : provider.changeToPage2())}
      className={clsx(styles.button, className)}
    />
  );
});
