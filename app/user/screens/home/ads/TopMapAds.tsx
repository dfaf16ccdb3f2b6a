import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { ButtonFrame } from '#core/widgets/buttons/ButtonFrame.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { isolatePhoneNumbers } from '#core/widgets/isolatePhoneNumbers.tsx';
import { useSlideShow } from '#core/widgets/media/useSlideShow.ts';
import { Picture } from '#core/widgets/pictures/Picture.tsx';
import type { HomeAds } from './HomeAds.ts';
import styles from './TopMapAds.module.css';

/** Strip of paid ads below the search field. */
export const TopMapAds = observer(function TopMapAds({ ads }: { ads: HomeAds }) {
  return ads.topMapAdsShowed ? <Strip ads={ads} /> : null;
});

const Strip = observer(function Strip({ ads }: { ads: HomeAds }) {
  const { topMapAds, showSponsoredAdInTopMap, hideSponsoredTopMapAds } = ads;
  const { carouselRef } = useSlideShow(topMapAds.length);
  return (
    <div className={styles.strip}>
      <div ref={carouselRef} className={styles.frame}>
        <ul>
          {topMapAds.map((ad) => (
            <li key={ad.id}>
              <Picture url={ad.imageUrl} className={styles.picture} eager />
              <div className={styles.words}>
                <h2>
                  <bdi>{ad.companyActivity}</bdi>
                </h2>
                <button type="button" onClick={() => showSponsoredAdInTopMap(ad)}>
                  <bdi>{isolatePhoneNumbers(ad.adText)}</bdi> <u>{tr('show details')}</u>
                </button>
              </div>
            </li>
          ))}
        </ul>
      </div>
      <ButtonFrame className={styles.close} aria-label={tr('close')} onClick={hideSponsoredTopMapAds}>
        <Icon name="xmark" size={15} color="seen" />
      </ButtonFrame>
    </div>
  );
});
