import { makeAutoObservable, observableRef } from 'mobx';
import { AuthService } from '../../data/AuthService.ts';
import { tr } from '../../localization/tr.ts';
import { CampaignReport } from '../../models/CampaignReport.ts';
import type { Name } from '../../models/Name.ts';
import { CampaignsRepo } from '../../repositories/campaigns/CampaignsRepo.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';
import { save } from '../../services/save.tsx';
import { AsyncData } from '../AsyncData.ts';
import { Icon } from '../icons/Icon.tsx';
import { loadReportReasons } from './reportReasons.ts';

/** State of the form in which a user reports an advertisement. */
export class ReportProvider {
  readonly reasons = new AsyncData(loadReportReasons);
  selectedReason: Name | undefined;
  otherReason = '';
  readonly #campaignId: string;
  readonly #report = new CampaignReport();
  readonly #close: () => void;

  constructor(campaignId: string, close: () => void) {
    this.#campaignId = campaignId;
    this.#close = close;
    makeAutoObservable(this, { reasons: false, selectedReason: observableRef }, { autoBind: true });
  }

  /** Whether the user has selected the last reason, "another reason", and has to describe it. */
  get isOtherReason(): boolean {
    return this.isChosen(this.reasons.value?.at(-1));
  }

  /** Compares the texts, because the reasons are new objects each time the sheet opens. */
  isChosen(reason: Name | undefined): boolean {
    return this.selectedReason !== undefined && this.selectedReason.en === reason?.en;
  }

  get canSend(): boolean {
    return this.selectedReason !== undefined && (!this.isOtherReason || this.otherReason.trim() !== '');
  }

  start(): Promise<void> {
    return this.reasons.start();
  }

  /** Selects a reason, or deselects it if it is already selected. */
  toggleReason(reason: Name): void {
    this.selectedReason = this.isChosen(reason) ? undefined : reason;
  }

  setOtherReason(otherReason: string): void {
    this.otherReason = otherReason;
  }

  async send(): Promise<void> {
    const { selectedReason, canSend, isOtherReason, otherReason } = this;
    if (!canSend) return;
    Object.assign(this.#report, {
      reporterId: AuthService.instance.currentUserUid(),
      reasonAr: selectedReason?.ar,
      reasonEn: selectedReason?.en,
      anotherReason: isOtherReason ? otherReason.trim() : undefined,
    });
    const sendReport = async () => {
      const result = await CampaignsRepo.instance.createCampaignReport(this.#campaignId, this.#report);
      return result !== 'error' && result;
    };
    await save(sendReport, {
      onSaved: (result) => this.finish(result === 'success'),
      onFailed: showFailure,
      record: this.#report,
    });
  }

  private finish(isFirstReport: boolean): void {
    this.#close();
    if (isFirstReport)
      FeedbackService.instance.showMessage({
        kind: 'done',
        title: tr('report_campaign_completed'),
        desc: tr('report_campaign_completed_message'),
      });
    else
      FeedbackService.instance.showMessage({
        header: <Icon name="states/success" color="title" />,
        title: tr('already_report'),
        button: tr('okey'),
        okBtnColor: 'title',
      });
  }
}

const showFailure = () =>
  FeedbackService.instance.showMessage({
    kind: 'failure',
    title: tr('something went wrong please try again'),
    button: tr('okey'),
  });
