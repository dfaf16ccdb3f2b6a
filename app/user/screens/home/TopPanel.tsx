import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { navigateNamed } from '#core/navigation/navigation.ts';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import { ButtonFrame } from '#core/widgets/buttons/ButtonFrame.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import type { IconName } from '#core/widgets/icons/icons.ts';
import type { Tutorial } from '../../tutorial/Tutorial.ts';
import { categoryLabel, openCategorySheet } from './CategorySheet.tsx';
import { DistrictBar } from './DistrictBar.tsx';
import type { HomeScreenProvider } from './HomeScreenProvider.ts';
import { SearchRow } from './SearchRow.tsx';
import { TopMapAds } from './TopMapAds.tsx';
import styles from './TopPanel.module.css';

/** Lies over the map, which takes the touches between its parts. */
export const TopPanel = observer(function TopPanel({
  home,
  tutorial,
}: {
  home: HomeScreenProvider;
  tutorial: Tutorial;
}) {
  const { controls, ads, regions } = home;
  const { appUser } = SettingsProvider.instance;
  return (
    <div className={styles.panel}>
      <div className={styles.header}>
        <button type="button" className={styles.category} onClick={() => openCategorySheet(controls)}>
          {categoryLabel(controls)}
          <Icon name="angle-down" size={14} />
        </button>
        <HeaderButton
          icon="bell"
          label={tr('notifications')}
          count={appUser?.userNotificationsCount}
          onClick={() => navigateNamed('/NotificationsScreen')}
        />
        <HeaderButton
          icon="comments"
          label={tr('msgs')}
          count={appUser?.unseenMessagesCount}
          onClick={() => navigateNamed('/ConversationsScreen')}
        />
      </div>
      <SearchRow controls={controls} isOff={regions.isRegionsView} tutorial={tutorial} />
      <TopMapAds ads={ads} />
      {!regions.isRegionsView && <DistrictBar home={home} />}
    </div>
  );
});

interface HeaderButtonProps {
  icon: IconName;
  label: string;
  /** What waits for the person there. */
  count: number | undefined;
  onClick: () => void;
}

function HeaderButton({ icon, label, count = 0, onClick }: HeaderButtonProps) {
  return (
    <ButtonFrame className={styles.headerButton} aria-label={label} onClick={onClick}>
      <Icon name={icon} size={20} />
      {count > 0 && <span className={styles.badge}>{count > 99 ? '99+' : count}</span>}
    </ButtonFrame>
  );
}
