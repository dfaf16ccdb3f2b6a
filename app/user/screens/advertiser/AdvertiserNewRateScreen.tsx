import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import type { AppUser } from '#core/models/AppUser.ts';
import { useEntry } from '#core/navigation/EntryContext.ts';
import { openSheet } from '#core/navigation/navigation.ts';
import { RoundedTextArea } from '#core/widgets/forms/RoundedTextArea.tsx';
import { SheetForm } from '#core/widgets/forms/SheetForm.tsx';
import { StarsField } from '#core/widgets/ratings/Stars.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import { AdvertiserNewRateScreenProvider } from './AdvertiserNewRateScreenProvider.ts';

export const openNewRate = (advertiser: AppUser) =>
  openSheet(<AdvertiserNewRateScreen advertiser={advertiser} />, { corners: '2.5rem' });

const AdvertiserNewRateScreen = observer(function AdvertiserNewRateScreen({ advertiser }: { advertiser: AppUser }) {
  const sheet = useEntry();
  const rated = useStateObject(() => new AdvertiserNewRateScreenProvider(advertiser, sheet.close));
  return (
    <SheetForm
      icon="states/star"
      title={tr('rate_advertiser')}
      message={tr('rate_advertiser_message')}
      send={rated.sendRateButton}
      cancel={() => sheet.close()}
    >
      <StarsField label={tr('rate_advertiser')} value={rated.advertiserRate} onChange={rated.rate} />
      <RoundedTextArea value={rated.comment} onChange={rated.type} placeholder={tr('type_here_any_more_details')} />
    </SheetForm>
  );
});
