import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { AuthService } from '#core/data/AuthService.ts';
import { tr } from '#core/localization/tr.ts';
import { AppProviderUser } from '#core/models/AppProviderUser.ts';
import { useEntry } from '#core/navigation/EntryContext.ts';
import { openDialog } from '#core/navigation/navigation.ts';
import { ProviderRepo } from '#core/repositories/ProviderRepo.ts';
import { CustomAlertDialog } from '#core/widgets/dialogs/CustomAlertDialog.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { StarsField } from '#core/widgets/ratings/Stars.tsx';
import { preferences } from '#platform/preferences.ts';
import styles from './askForRating.module.css';
import { markShownToday } from './shownToday.ts';

const dayMs = 24 * 60 * 60 * 1000;

/**
 * Schedules the first request for a rating for one day after the first start. Called separately, because users may
 * leave before `askForRating` is called.
 */
export function scheduleFirstRatingRequest(): void {
  if (preferences.get('ask_for_rating_after') === undefined)
    preferences.set('ask_for_rating_after', Date.now() + dayMs);
}

/** Asks for a rating at the first start after the scheduled time, then once a day until the user has rated the app. */
export async function askForRating(): Promise<void> {
  markShownToday('is_first_time_to_rate');
  const dueAt = preferences.get('ask_for_rating_after');
  if (!dueAt || Date.now() < dueAt) return;
  preferences.set('ask_for_rating_after', Date.now() + dayMs);
  await openRatingDialog().result;
}

export const openRatingDialog = () => openDialog(<RatingDialog />);

const RatingDialog = observer(function RatingDialog() {
  const dialog = useEntry();
  const [stars, setStars] = useState(0);

  function rate() {
    preferences.set('ask_for_rating_after', null);
    const uid = AuthService.instance.currentUserUid();
    // This has no effect for guests, because they have no account.
    void ProviderRepo.instance.updateProviderData(new AppProviderUser({ uid, isAppRatedByUser: true }));
    dialog.close();
  }

  return (
    <CustomAlertDialog
      picture={<Icon name="states/star" color="special" />}
      title={tr('Rate this app')}
      posBtnTxt={tr('RATE')}
      posBtnPressed={stars > 0 ? rate : undefined}
    >
      {tr('rate message')}
      <div className={styles.stars}>
        <StarsField value={stars} onChange={setStars} label={tr('Rate this app')} size={32} />
      </div>
    </CustomAlertDialog>
  );
});
