import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import type { District } from '#core/models/District.ts';
import { useEntry } from '#core/navigation/EntryContext.ts';
import { openSheet } from '#core/navigation/navigation.ts';
import { RoundedTextArea } from '#core/widgets/forms/RoundedTextArea.tsx';
import { SheetForm } from '#core/widgets/forms/SheetForm.tsx';
import { StarsField } from '#core/widgets/ratings/Stars.tsx';
import { useFormDraft } from '#core/widgets/useFormDraft.ts';
import styles from './DistrictNewRateScreen.module.css';
import { DistrictNewRateScreenProvider, ratedTopics } from './DistrictNewRateScreenProvider.ts';

const labels = {
  electricityWaterRating: 'electricity_water_rating',
  internetRating: 'internet_rating',
  streetRating: 'street_rating',
  medicalRating: 'medical_rating',
  educationalRating: 'educational_rating',
} as const;

export const openNewRate = (district: District) =>
  openSheet(<DistrictNewRateScreen district={district} />, { height: '75cqh' });

const DistrictNewRateScreen = observer(function DistrictNewRateScreen({ district }: { district: District }) {
  const sheet = useEntry();
  const { districtEn, regionEn, countryEn } = district;
  const [rated, close] = useFormDraft(
    `district ${[districtEn, regionEn, countryEn]}`,
    sheet.close,
    (close) => new DistrictNewRateScreenProvider(district, close),
  );
  return (
    <div className={styles.sheet}>
      <SheetForm
        icon="states/star"
        title={tr('district_rate')}
        message={tr('district_rate_desciption')}
        onSubmit={rated.sendRateButton}
        onCancel={close}
      >
        <div className={styles.topics}>
          {ratedTopics.map((topic) => (
            <div key={topic}>
              {tr(labels[topic])}
              <StarsField
                label={tr(labels[topic])}
                value={rated.rates[topic]}
                onChange={(stars) => rated.rate(topic, stars)}
                size={25}
              />
            </div>
          ))}
        </div>
        <RoundedTextArea
          value={rated.comment}
          onChange={rated.setComment}
          placeholder={tr('type_here_any_more_details')}
        />
      </SheetForm>
    </div>
  );
});
