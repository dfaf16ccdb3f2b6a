import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { openSheet } from '#core/navigation/navigation.ts';
import { FilledButton } from '#core/widgets/buttons/FilledButton.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { AvailableReservationsCalenderScreen } from './AvailableReservationsCalenderScreen.tsx';
import styles from './ReservationsBar.module.css';
import type { CampaignPageState } from './ReservedDays.ts';

/** Button that opens the reserved days. Only shown for daily rentals with the status "published". */
export const ReservationsBar = observer(function ReservationsBar({ page }: { page: CampaignPageState }) {
  const { rentType, campaignStatus } = page.campaign ?? {};
  if (rentType !== 'daily' || campaignStatus !== 'published') return null;
  return (
    <FilledButton
      className={styles.bar}
      color="title"
      textSize={20}
      leading={<Icon name="calendar-days" size={18} />}
      trailing={<Icon name="chevron-right" size={14} directional />}
      onClick={() => openSheet(<AvailableReservationsCalenderScreen page={page} />, { cornerRadius: '2.5rem' })}
    >
      {tr('view available reservations')}
    </FilledButton>
  );
});
