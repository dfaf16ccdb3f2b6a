import { makeAutoObservable, observableRef } from 'mobx';
import { AuthService } from '../../data/AuthService.ts';
import { tr } from '../../localization/tr.ts';
import { CampaignReport } from '../../models/CampaignReport.ts';
import type { Name } from '../../models/Name.ts';
import { CampaignsRepo } from '../../repositories/campaigns/CampaignsRepo.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';
import { save } from '../../services/save.tsx';
import { Icon } from '../icons/Icon.tsx';
import { Reading } from '../Reading.ts';
import { readReportReasons } from './reportReasons.ts';

/** State of the form in which a user reports a campaign. */
export class ReportProvider {
  readonly reasons = new Reading(readReportReasons);
  chosen: Name | undefined;
  otherReason = '';
  readonly #campaignId: string;
  readonly #report = new CampaignReport();
  readonly #close: () => void;

  constructor(campaignId: string, close: () => void) {
    this.#campaignId = campaignId;
    this.#close = close;
    makeAutoObservable(this, { reasons: false, chosen: observableRef }, { autoBind: true });
  }

  /** Whether the user has chosen the last reason, "another reason", and has to describe it. */
  get isOtherReason(): boolean {
    return this.isChosen(this.reasons.value?.at(-1));
  }

  /** Compares the reasons by their text, because they are loaded again each time the sheet opens. */
  isChosen(reason: Name | undefined): boolean {
    return this.chosen !== undefined && this.chosen.en === reason?.en;
  }

  get canSend(): boolean {
    return this.chosen !== undefined && (!this.isOtherReason || this.otherReason.trim() !== '');
  }

  start(): Promise<void> {
    return this.reasons.start();
  }

  /** Selects a reason, or deselects it if it is already selected. */
  tick(reason: Name): void {
    this.chosen = this.isChosen(reason) ? undefined : reason;
  }

  type(otherReason: string): void {
    this.otherReason = otherReason;
  }

  async send(): Promise<void> {
    const { chosen, canSend, isOtherReason, otherReason } = this;
    if (!canSend) return;
    Object.assign(this.#report, {
      reporterId: AuthService.instance.currentUserUid(),
      reasonAr: chosen?.ar,
      reasonEn: chosen?.en,
      anotherReason: isOtherReason ? otherReason.trim() : undefined,
    });
    const sendReport = async () => {
      const result = await CampaignsRepo.instance.createCampaignReport(this.#campaignId, this.#report);
      return result !== 'error' && result;
    };
    await save(sendReport, {
      saved: (result) => this.finish(result === 'success'),
      failed: showFailure,
      sends: this.#report,
    });
  }

  private finish(isFirstReport: boolean): void {
    this.#close();
    if (isFirstReport)
      FeedbackService.instance.tell({
        kind: 'done',
        title: tr('report_campaign_completed'),
        desc: tr('report_campaign_completed_message'),
      });
    else
      FeedbackService.instance.tell({
        header: <Icon name="states/success" color="title" />,
        title: tr('already_report'),
        button: tr('okey'),
        okBtnColor: 'title',
      });
  }
}

const showFailure = () =>
  FeedbackService.instance.tell({
    kind: 'failure',
    title: tr('something went wrong please try again'),
    button: tr('okey'),
  });
