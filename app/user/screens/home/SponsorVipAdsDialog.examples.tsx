import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { openDialog } from '#core/navigation/navigation.ts';
import { UnfilledButton } from '#core/widgets/buttons/UnfilledButton.tsx';
import { SponsorVipAdsDialog } from './SponsorVipAdsDialog.tsx';

const pictures = ['/pictures/blog.jpg', '/icons/app-icon-512.png'];

function open(vipImageUrls: string[]) {
  openDialog(<SponsorVipAdsDialog vipImageUrls={vipImageUrls} onClose={() => {}} />, { dismissOnTouchOutside: false });
}

export const SeveralAds = observer(() => (
  <UnfilledButton onClick={() => open(pictures)}>{tr('photos')}</UnfilledButton>
));

export const OneAd = observer(() => (
  <UnfilledButton onClick={() => open(pictures.slice(0, 1))}>{tr('image')}</UnfilledButton>
));
