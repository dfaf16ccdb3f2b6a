import { language } from '#core/localization/language.ts';
import { tr } from '#core/localization/tr.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import { DynamicLinkService } from '#core/services/DynamicLinkService.ts';
import { showQeshToast } from '#core/widgets/notices/showQeshToast.tsx';
import { saveFile } from '#platform/fileCopies.ts';
import { copyText, shareFile } from '#platform/sharing.ts';
import { shareCaptions } from '../remoteValues.ts';
import { shareText } from './shareText.ts';

/** How a campaign is passed on: as a text with its link, and as its code. */
export class CampaignSharing {
  readonly #campaign: () => Campaign | undefined;
  /** Made before the tap, because share sheet and clipboard open only within it. */
  #link: Promise<string | undefined> | undefined;

  constructor(campaign: () => Campaign | undefined) {
    this.#campaign = campaign;
  }

  prepare = (): void => {
    this.#link = this.makeLink({ isAhead: true });
  };

  copyLink = async (): Promise<void> => {
    const text = await this.text();
    if (text && (await copyText(text))) showQeshToast(tr('copied_done'), tr('copied_done_message'), 'success');
  };

  shareLink = async (): Promise<void> => {
    const text = await this.text();
    if (text) await DynamicLinkService.instance.shareDynamicLink({ link: text });
  };

  /** Saves it where files cannot be sent. */
  shareCode = async (picture: File): Promise<void> => {
    if ((await shareFile(picture, this.#campaign()?.qrCode ?? '')) === 'unavailable') this.saveCode(picture);
  };

  saveCode = (picture: File): void => {
    saveFile(picture, `${this.#campaign()?.id}.PNG`);
    showQeshToast(tr('image downloaded'), tr('image downloaded successfully'), 'success');
  };

  /** Absent without a link: then the person has been told why. */
  private async text(): Promise<string | undefined> {
    const link = (await this.#link) ?? (await this.makeLink());
    const campaign = this.#campaign();
    return link && campaign && shareText(campaign, language.code, shareCaptions(language.code), link);
  }

  private async makeLink({ isAhead = false } = {}): Promise<string | undefined> {
    const campaign = this.#campaign();
    if (!campaign?.id) return undefined;
    const { id, campaignNumber: title = '', description = '', imagesURLs = [], hasThumbnail, thumbnailURL } = campaign;
    const image = (hasThumbnail && thumbnailURL) || imagesURLs[0];
    return DynamicLinkService.instance.createDynamicLink({
      applicationType: 'user',
      urlParams: `?${new URLSearchParams({ campaignId: id })}`,
      socialMetaTagParameters: { title, description, ...(image && { imageUrl: image }) },
      isAhead,
    });
  }
}
