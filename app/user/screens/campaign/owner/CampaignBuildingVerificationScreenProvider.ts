import { makeAutoObservable } from 'mobx';
import { tr } from '#core/localization/tr.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import type { IdentityType } from '#core/models/enumerations.ts';
import type { PickedFile } from '#core/models/PickedFile.ts';
import { CampaignsRepo } from '#core/repositories/campaigns/CampaignsRepo.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { save } from '#core/services/save.tsx';

/** What the advertiser says and shows to prove that the property is theirs to offer. */
export class CampaignBuildingVerificationScreenProvider {
  instrumentNumber = '';
  identityType: IdentityType | undefined;
  identityNumber = '';
  /** The picture of the deed: one at most. */
  verificationFiles: PickedFile[] = [];

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true });
  }

  get isNextEnabled(): boolean {
    const { instrumentNumber, identityType, identityNumber, verificationFiles } = this;
    return Boolean(instrumentNumber.trim() && identityType && identityNumber.trim() && verificationFiles.length);
  }

  async send(campaign: Campaign, close: (sent: Campaign) => void): Promise<void> {
    // The campaign on its page claims nothing before this is stored.
    const sent = campaign.copy({
      verifiedBuildingIdentityType: this.identityType,
      verifiedBuildingIdentityNumber: this.identityNumber.trim(),
      verifiedBuildingInstrumentNumber: this.instrumentNumber.trim(),
      verifiedBuildingIsConfirmed: false,
    });
    sent.pickedFiles = [...this.verificationFiles];
    await save((progress) => CampaignsRepo.instance.updateCampaignBuildingVerification(sent, progress), {
      saved: () =>
        FeedbackService.instance.tell({
          kind: 'done',
          title: tr('your_order_added'),
          desc: tr('your_order_added_message'),
          button: tr('back'),
          next: () => close(sent),
        }),
    });
  }
}
