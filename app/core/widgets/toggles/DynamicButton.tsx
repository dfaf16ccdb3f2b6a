import clsx from 'clsx';
import { observer } from 'mobx-react-lite';
import styles from './DynamicButton.module.css';
import type { TwoPages } from './DynamicButtonScreenProvider.ts';
import { PillTabs } from './PillTabs.tsx';

interface Props {
  /** Of the first and of the second page. */
  labels: readonly [string, string];
  provider: TwoPages;
  className?: string;
}

/** Turns a screen from one of its two pages to the other. */
export const DynamicButton = observer(function DynamicButton({ labels, provider, className }: Props) {
  return (
    <PillTabs
      labels={labels}
      chosen={provider.currentPage}
      onChange={(page) => (page === 0 ? provider.changeToPage1() : provider.changeToPage2())}
      className={clsx(styles.button, className)}
    />
  );
});
