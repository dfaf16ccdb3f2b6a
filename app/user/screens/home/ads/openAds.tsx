// Dialogs that show paid ads.

import { tr } from '#core/localization/tr.ts';
import type { SponsoredAds } from '#core/models/SponsoredAds.ts';
import { openDialog } from '#core/navigation/navigation.ts';
import { isolatePhoneNumbers } from '#core/widgets/isolatePhoneNumbers.tsx';
import { Picture } from '#core/widgets/pictures/Picture.tsx';
import styles from './AdDialog.module.css';
import { AdDialog } from './AdDialog.tsx';
import { SponsorVipAdsDialog } from './SponsorVipAdsDialog.tsx';

export const openVipAds = (pictures: string[]) =>
  openDialog(<SponsorVipAdsDialog vipImageUrls={pictures} />, { dismissOnTouchOutside: false });

/** Shows an ad from the strip at the top of the map, with its full text. */
export const openTopMapAd = ({ imageUrl, companyActivity = '', adText = '' }: SponsoredAds) =>
  openDialog(
    <AdDialog>
      <div className={styles.card}>
        <Picture url={imageUrl} className={styles.small} eager />
        <h2 dir="auto">{tr(companyActivity)}</h2>
        <p dir="auto">{isolatePhoneNumbers(tr(adText))}</p>
      </div>
    </AdDialog>,
  );

/** Shows a larger picture of the ad whose marker was tapped. */
export const openOnMapAd = ({ imageUrl, companyActivity }: SponsoredAds) =>
  openDialog(
    <AdDialog>
      <div className={styles.card}>
        <Picture url={imageUrl} alt={companyActivity} className={styles.large} eager />
      </div>
    </AdDialog>,
  );
