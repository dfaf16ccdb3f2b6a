import { makeAutoObservable } from 'mobx';
import { tr } from '#core/localization/tr.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import type { IdentityType } from '#core/models/enumerations.ts';
import type { PickedFile } from '#core/models/PickedFile.ts';
import { save } from '#core/navigation/save.tsx';
import { CampaignsRepo } from '#core/repositories/campaigns/CampaignsRepo.ts';
import { editImages } from '#core/screens/media/mediaScreens.tsx';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { chooseFiles } from '#platform/fileInput.ts';

interface Answers {
  instrumentNumber: string;
  identityType: IdentityType | undefined;
  identityNumber: string;
  /** The picture of the deed: one at most. */
  verificationFiles: PickedFile[];
}

/** What the advertiser says and shows to prove that the property is theirs to offer. */
export class CampaignBuildingVerificationScreenProvider implements Answers {
  instrumentNumber = '';
  identityType: IdentityType | undefined;
  identityNumber = '';
  verificationFiles: PickedFile[] = [];
  readonly #campaign: Campaign;
  readonly #close: (sent: Campaign) => void;

  constructor(campaign: Campaign, close: (sent: Campaign) => void) {
    this.#campaign = campaign;
    this.#close = close;
    makeAutoObservable(this, {}, { autoBind: true });
  }

  get isNextEnabled(): boolean {
    const { instrumentNumber, identityType, identityNumber, verificationFiles } = this;
    return Boolean(instrumentNumber.trim() && identityType && identityNumber.trim() && verificationFiles.length);
  }

  change(answers: Partial<Answers>): void {
    Object.assign(this, answers);
  }

  /** To be called within a tap. */
  async selectFiles(): Promise<void> {
    const files = await chooseFiles({ kinds: ['picture'] });
    const verificationFiles = files.length > 0 ? await editImages(files) : undefined;
    if (verificationFiles) this.change({ verificationFiles });
  }

  async goNext(): Promise<void> {
    // The campaign on its page claims nothing before this is stored.
    const sent = this.#campaign.copy({
      verifiedBuildingIdentityType: this.identityType,
      verifiedBuildingIdentityNumber: this.identityNumber.trim(),
      verifiedBuildingInstrumentNumber: this.instrumentNumber.trim(),
      verifiedBuildingIsConfirmed: false,
    });
    sent.pickedFiles = [...this.verificationFiles];
    await save(() => CampaignsRepo.instance.updateCampaignBuildingVerification(sent), {
      saved: () =>
        FeedbackService.instance.tell({
          kind: 'done',
          title: tr('your_order_added'),
          desc: tr('your_order_added_message'),
          button: tr('back'),
          next: () => this.#close(sent),
        }),
    });
  }
}
