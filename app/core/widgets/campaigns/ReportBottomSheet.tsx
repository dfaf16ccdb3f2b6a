import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { useEntry, useForm } from '../../navigation/EntryContext.ts';
import { AsyncView } from '../AsyncView.tsx';
import { UnfilledButton } from '../buttons/UnfilledButton.tsx';
import { RequiredStar } from '../forms/RequiredStar.tsx';
import { RoundedTextArea } from '../forms/RoundedTextArea.tsx';
import { SheetButtons } from '../forms/SheetButtons.tsx';
import { useFormDraft } from '../useFormDraft.ts';
import styles from './ReportBottomSheet.module.css';
import { ReportProvider } from './ReportProvider.tsx';

/** Form to report an advertisement. The user selects a reason or types one. Open it with `openSheet`. */
export const ReportBottomSheet = observer(function ReportBottomSheet({ campaignId }: { campaignId: string }) {
  const sheet = useEntry();
  useForm();
  const [report] = useFormDraft(`report ${campaignId}`, sheet.close, (close) => new ReportProvider(campaignId, close));
  return (
    <div className={styles.sheet}>
      <h2>
        {tr('report_reason')}
        <RequiredStar required isFilled={report.canSend} />
      </h2>
      <div className={styles.reasons}>
        <AsyncView data={report.reasons}>
          {(reasons) =>
            reasons.map((reason) => (
              <label key={reason.en}>
                <input type="checkbox" checked={report.isChosen(reason)} onChange={() => report.toggleReason(reason)} />
                {reason.localized}
              </label>
            ))
          }
        </AsyncView>
        {report.isOtherReason && (
          <RoundedTextArea
            value={report.otherReason}
            onChange={report.setOtherReason}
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
