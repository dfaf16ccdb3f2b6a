import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import type { AppUser } from '#core/models/AppUser.ts';
import { useEntry } from '#core/navigation/EntryContext.ts';
import { openSheet } from '#core/navigation/navigation.ts';
import { RoundedTextArea } from '#core/widgets/forms/RoundedTextArea.tsx';
import { SheetForm } from '#core/widgets/forms/SheetForm.tsx';
import styles from '#core/widgets/frames/grabber.module.css';
import { StarsField } from '#core/widgets/ratings/Stars.tsx';
import { useFormDraft } from '#core/widgets/useFormDraft.ts';
import { AdvertiserNewRateScreenProvider } from './AdvertiserNewRateScreenProvider.ts';

export const openNewRate = (advertiser: AppUser) =>
  openSheet(<AdvertiserNewRateScreen advertiser={advertiser} />, { cornerRadius: '2.5rem' });

const AdvertiserNewRateScreen = observer(function AdvertiserNewRateScreen({ advertiser }: { advertiser: AppUser }) {
  const sheet = useEntry();
  const [rating, close] = useFormDraft(
    `advertiser ${advertiser.uid}`,
    sheet.close,
    (close) => new AdvertiserNewRateScreenProvider(advertiser, close),
  );
  return (
    <div className={styles.grabbed}>
      <SheetForm
        icon="states/star"
        title={tr('rate_advertiser')}
        message={tr('rate_advertiser_message')}
        onSubmit={rating.sendRateButton}
        onCancel={close}
      >
        <StarsField label={tr('rate_advertiser')} value={rating.advertiserRate} onChange={rating.setRating} />
        <RoundedTextArea
          value={rating.comment}
          onChange={rating.setComment}
          placeholder={tr('type_here_any_more_details')}
        />
      </SheetForm>
    </div>
  );
});
