import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { UnfilledButton } from '#core/widgets/buttons/UnfilledButton.tsx';
import { openVipAds } from './openAds.tsx';

const pictures = ['/pictures/blog.jpg', '/icons/app-icon-512.png'];

export const SeveralAds = observer(() => (
  <UnfilledButton onClick={() => openVipAds(pictures)}>{tr('photos')}</UnfilledButton>
));

export const OneAd = observer(() => (
  <UnfilledButton onClick={() => openVipAds(pictures.slice(0, 1))}>{tr('image')}</UnfilledButton>
));
