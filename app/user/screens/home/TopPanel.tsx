import { observer } from 'mobx-react-lite';
import type { Tutorial } from '../../tutorial/Tutorial.ts';
import { TopMapAds } from './ads/TopMapAds.tsx';
import { DistrictBar } from './DistrictBar.tsx';
import { HomeHeader } from './HomeHeader.tsx';
import type { HomeScreenProvider } from './HomeScreenProvider.ts';
import { SearchRow } from './SearchRow.tsx';
import styles from './TopPanel.module.css';

/** Covers the upper part of the map. Touches between its elements go to the map. */
export const TopPanel = observer(function TopPanel({
  home,
  tutorial,
}: {
  home: HomeScreenProvider;
  tutorial: Tutorial;
}) {
  const { search, camera, ads, regions } = home;
  return (
    <div
      ref={(panel) => {
        camera.panel = panel;
      }}
      className={styles.panel}
    >
      <HomeHeader search={search} />
      <SearchRow home={home} tutorial={tutorial} />
      <TopMapAds ads={ads} />
      {!regions.isRegionsView && <DistrictBar home={home} />}
    </div>
  );
});
