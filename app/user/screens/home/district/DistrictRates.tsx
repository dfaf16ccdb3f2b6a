import { observer } from 'mobx-react-lite';
import { spacedDate } from '#core/localization/dates.ts';
import { tr } from '#core/localization/tr.ts';
import type { District } from '#core/models/District.ts';
import type { DistrictRating } from '#core/models/DistrictRating.ts';
import { type AppColor, colorVariable } from '#core/theme/AppColors.ts';
import { isolatePhoneNumbers } from '#core/widgets/isolatePhoneNumbers.tsx';
import { EmptyListText } from '#core/widgets/lists/EmptyListText.tsx';
import { NextPageLoader } from '#core/widgets/lists/NextPageLoader.tsx';
import type { PagedList } from '#core/widgets/lists/PagedList.ts';
import { Stars } from '#core/widgets/ratings/Stars.tsx';
import styles from './DistrictRates.module.css';

interface Props {
  /** `district` and `ratings` are undefined if nobody has rated the district yet. */
  district: District | undefined;
  ratings: PagedList<DistrictRating> | undefined;
}

export const DistrictRates = observer(function DistrictRates({ district, ratings }: Props) {
  if (!district || !ratings) return <EmptyListText>{tr('no_district_rates')}</EmptyListText>;
  const { propertiesAvgRating: topics, stars } = district;
  const bars = [
    [tr('electricity_water_rating'), topics?.electricityWater],
    [tr('internet'), topics?.internet],
    [tr('street_rating'), topics?.streets],
    [tr('medical_rating'), topics?.medical],
    [tr('educational_rating'), topics?.educational],
  ] as const;
  return (
    <div className={styles.page}>
      <div className={styles.summary}>
        <strong>{stars || '-'}</strong>
        <Stars value={stars} size={24} spacing={4} />
        <p>
          {tr('ratings')}:{' '}
          <bdi>
            {ratings.items.length}
            {ratings.hasMore && '+'}
          </bdi>
        </p>
      </div>
      <dl className={styles.topics}>
        {bars.map(([label, value]) => (
          <TopicBar key={label} label={label} value={value} />
        ))}
      </dl>
      <ul className={styles.ratings}>
        {ratings.items.map((one) => (
          <Rating key={one.id} rating={one} />
        ))}
      </ul>
      <NextPageLoader list={ratings} />
    </div>
  );
});

const levels: [above: number, color: AppColor][] = [
  [4, 'title'],
  [3, 'action'],
  [2, 'special'],
  [1, 'weak'],
];

function TopicBar({ label, value }: { label: string; value: number | undefined }) {
  const share = value ?? 0;
  const [, color] = levels.find(([above]) => share > above) ?? [0, 'bad' as const];
  return (
    <div>
      <dt>{label}</dt>
      <dd>
        <span className={styles.bar} style={{ '--share': share / 5, '--level': colorVariable(color) }} />
        {value?.toFixed(1) ?? '-'}
      </dd>
    </div>
  );
}

const Rating = observer(function Rating({ rating }: { rating: DistrictRating }) {
  const { autoAvgRating, ratingContent, dateTime } = rating;
  return (
    <li>
      <Stars value={autoAvgRating} size={20} roundsUp />
      {dateTime && <time>{spacedDate(dateTime.toDate())}</time>}
      {ratingContent && <p dir="auto">{isolatePhoneNumbers(ratingContent)}</p>}
    </li>
  );
});
