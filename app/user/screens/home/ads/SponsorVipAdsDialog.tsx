import { useEffect, useState } from 'react';
import { ImagesVideosSlider } from '#core/widgets/media/ImagesVideosSlider.tsx';
import { AdDialog } from './AdDialog.tsx';

/** Time until the dialog can be closed. */
const closeDelayMs = 6000;

/** Shows the pictures of paid ads after a start of the app. */
export function SponsorVipAdsDialog({ vipImageUrls }: { vipImageUrls: string[] }) {
  const [canClose, setCanClose] = useState(false);

  useEffect(() => {
    const timer = setTimeout(() => setCanClose(true), closeDelayMs);
    return () => clearTimeout(timer);
  }, []);

  return (
    <AdDialog canClose={canClose}>
      <ImagesVideosSlider height="70cqh" width="80cqw" fit="contain" dotsBelow imageUrls={vipImageUrls} />
    </AdDialog>
  );
}
