import { observer } from 'mobx-react-lite';
import { durationText } from '#core/localization/dates.ts';
import { decimalNumber } from '#core/localization/numbers.ts';
import type { TextKey } from '#core/localization/texts/keys.ts';
import { tr } from '#core/localization/tr.ts';
import type { EntryHandle } from '#core/navigation/Entry.ts';
import { openSheet } from '#core/navigation/navigation.ts';
import type { FundingEstimate } from '#core/repositories/FundingRepo.ts';
import { AppColors } from '#core/theme/AppColors.ts';
import { useStatusBarColor } from '#core/theme/useStatusBarColor.ts';
import { TopBackButton } from '#core/widgets/buttons/TopBackButton.tsx';
import { Card } from '#core/widgets/frames/Card.tsx';
import styles from './FundingEstimateSheet.module.css';

interface Props {
  estimate: FundingEstimate;
  close: () => void;
}

/** Shows the loan estimate in a sheet at the top of the screen. */
export const openEstimate = (estimate: FundingEstimate): EntryHandle =>
  openSheet((sheet) => <FundingEstimateSheet estimate={estimate} close={() => sheet.close()} />, { edge: 'top' });

const FundingEstimateSheet = observer(function FundingEstimateSheet({ estimate, close }: Props) {
  useStatusBarColor(AppColors.selected);
  const rows: [label: TextKey, value: string | number, unit?: TextKey][] = [
    ['total_funding', estimate.total, 'rial'],
    ['monthly_installment', estimate.monthlyInstallment, 'rial'],
    ['funding_period', durationText(estimate.months, 'month')],
    ['downpayment', estimate.advancePayment],
    ['annual_percentage', estimate.percentage],
  ];
  return (
    <div className={styles.sheet}>
      <header>
        <TopBackButton onClick={close} />
        <h2>{tr('virtual_funding')}</h2>
      </header>
      <Card title={tr('funding_you_need')} className={styles.estimate}>
        <dl>
          {rows.map(([label, value, unit]) => (
            <div key={label}>
              <dt>{tr(label)}</dt>
              <dd>
                <bdi>{formatValue(value)}</bdi> {unit && tr(unit)}
              </dd>
            </div>
          ))}
        </dl>
        <p>{tr('virtual_funding_message')}</p>
      </Card>
    </div>
  );
});

/** Formats a number. Text that is not a number, such as "4.25%", is returned unchanged. */
function formatValue(value: string | number): string {
  const number = Number(value);
  return value === '' || Number.isNaN(number) ? `${value}` : decimalNumber(number);
}
