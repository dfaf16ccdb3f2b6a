import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { useEntry, useForm } from '../../navigation/EntryContext.ts';
import { UnfilledButton } from '../buttons/UnfilledButton.tsx';
import { RequiredStar } from '../forms/RequiredStar.tsx';
import { RoundedTextArea } from '../forms/RoundedTextArea.tsx';
import { SheetButtons } from '../forms/SheetButtons.tsx';
import { useUnsentAnswers } from '../useUnsentAnswers.ts';
import { WhenRead } from '../WhenRead.tsx';
import styles from './ReportBottomSheet.module.css';
import { ReportProvider } from './ReportProvider.tsx';

/** Form to report a campaign, with a listed reason or one that the user types. Open it with `openSheet`. */
export const ReportBottomSheet = observer(function ReportBottomSheet({ campaignId }: { campaignId: string }) {
  const sheet = useEntry();
  useForm();
  const [report] = useUnsentAnswers(
    `report ${campaignId}`,
    sheet.close,
    (close) => new ReportProvider(campaignId, close),
  );
  return (
    <div className={styles.sheet}>
      <h2>
        {tr('report_reason')}
        <RequiredStar required isFilled={report.canSend} />
      </h2>
      <div className={styles.reasons}>
        <WhenRead reading={report.reasons}>
          {(reasons) =>
            reasons.map((reason) => (
              <label key={reason.en}>
                <input type="checkbox" checked={report.isChosen(reason)} onChange={() => report.tick(reason)} />
                {reason.shown}
              </label>
            ))
          }
        </WhenRead>
        {report.isOtherReason && (
          <RoundedTextArea
            value={report.otherReason}
            onChange={report.type}
            placeholder={tr('write_here_another_reason')}
            autoFocus
          />
        )}
      </div>
      <SheetButtons>
        <UnfilledButton color="danger" onClick={report.send} disabled={!report.canSend}>
          {tr('send_report_reason')}
        </UnfilledButton>
      </SheetButtons>
    </div>
  );
});
