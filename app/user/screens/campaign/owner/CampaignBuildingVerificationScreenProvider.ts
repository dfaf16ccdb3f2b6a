import { makeAutoObservable } from 'mobx';
import { tr } from '#core/localization/tr.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import type { IdentityType } from '#core/models/enumerations.ts';
import type { PickedFile } from '#core/models/PickedFile.ts';
import { CampaignsRepo } from '#core/repositories/campaigns/CampaignsRepo.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { save } from '#core/services/save.tsx';

/** State of the verification form: the title deed and the identity of the advertiser. */
export class CampaignBuildingVerificationScreenProvider {
  instrumentNumber = '';
  identityType: IdentityType | undefined;
  identityNumber = '';
  /** Photo of the title deed. At most one file. */
  verificationFiles: PickedFile[] = [];

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true });
  }

  get isNextEnabled(): boolean {
    const { instrumentNumber, identityType, identityNumber, verificationFiles } = this;
    return Boolean(instrumentNumber.trim() && identityType && identityNumber.trim() && verificationFiles.length);
  }

  async send(campaign: Campaign, close: (sent: Campaign) => void): Promise<void> {
    // Use a copy, so that the advertisement's page does not change before the request is stored.
    const sent = campaign.copy({
      verifiedBuildingIdentityType: this.identityType,
      verifiedBuildingIdentityNumber: this.identityNumber.trim(),
      verifiedBuildingInstrumentNumber: this.instrumentNumber.trim(),
      verifiedBuildingIsConfirmed: false,
    });
    sent.pickedFiles = [...this.verificationFiles];
    await save((progress) => CampaignsRepo.instance.updateCampaignBuildingVerification(sent, progress), {
      onSaved: () =>
        FeedbackService.instance.showMessage({
          kind: 'done',
          title: tr('your_order_added'),
          desc: tr('your_order_added_message'),
          button: tr('back'),
          onButtonClick: () => close(sent),
        }),
    });
  }
}
