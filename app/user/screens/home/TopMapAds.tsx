import { observer } from 'mobx-react-lite';
import type { HomeAds } from './HomeAds.ts';

/** The strip of paid advertisements under the search field. */
export const TopMapAds = observer(function TopMapAds({ ads }: { ads: HomeAds }) {
  if (!ads.topMapAdsShowed) return null;
  return <div />;
});
