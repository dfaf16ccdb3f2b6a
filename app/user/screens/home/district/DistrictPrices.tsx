import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import type { DistrictAveragePrice } from '#core/models/DistrictAveragePrice.ts';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import styles from './DistrictPrices.module.css';

export const DistrictPrices = observer(function DistrictPrices({
  averagePrices,
}: {
  averagePrices: DistrictAveragePrice[];
}) {
  return (
    <div className={styles.page}>
      <h2>{tr('district_avg_price_title')}</h2>
      {averagePrices.length === 0 && <p className={styles.row}>{tr('no_average_prices')}</p>}
      {averagePrices.map((halfYear) => (
        <HalfYear key={halfYear.id} halfYear={halfYear} />
      ))}
    </div>
  );
});

const price = new Intl.NumberFormat('en', { minimumFractionDigits: 2, maximumFractionDigits: 2 });

const HalfYear = observer(function HalfYear({ halfYear }: { halfYear: DistrictAveragePrice }) {
  const { id = '', averageMeterPrice = 0, isRising } = halfYear;
  const [year, half] = id.split('_');
  return (
    <p className={styles.row}>
      {half === '1' ? tr('first half') : tr('second half')} {year}
      <strong className={isRising ? styles.risen : styles.fallen}>
        {price.format(averageMeterPrice)} {tr('rial')} <Icon name={isRising ? 'arrow-up' : 'arrow-down'} />
      </strong>
    </p>
  );
});
