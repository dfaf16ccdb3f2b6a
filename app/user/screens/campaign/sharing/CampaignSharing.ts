import { language } from '#core/localization/language.ts';
import { tr } from '#core/localization/tr.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import { DynamicLinkService } from '#core/services/DynamicLinkService.ts';
import { showQeshToast } from '#core/widgets/notices/showQeshToast.tsx';
import { saveFile } from '#platform/fileCopies.ts';
import { copyText, shareFile } from '#platform/sharing.ts';
import { withoutNumberPrefix } from '#wire/withoutNumberPrefix.ts';
import { shareCaptions } from '../remoteValues.ts';
import { shareText } from './shareText.ts';

/** Shares an advertisement as a text with a link, or as a QR code. */
export class CampaignSharing {
  readonly #campaign: () => Campaign | undefined;
  /**
   * A link to the advertisement, and the preview that the link includes. Created before the user taps "Share". Creating
   * the link afterwards would take too long, because browsers allow sharing and copying only directly after a tap.
   */
  #preparedLink: { preview: string; link: Promise<string | undefined> } | undefined;

  constructor(campaign: () => Campaign | undefined) {
    this.#campaign = campaign;
  }

  /**
   * Creates the link in advance. Must be called again after each change of the advertisement, because the link includes
   * a preview of it.
   */
  prepare = (): Promise<string | undefined> | undefined => {
    const campaign = this.#campaign();
    const preview = campaign && JSON.stringify(previewOf(campaign));
    if (preview && this.#preparedLink?.preview !== preview)
      this.#preparedLink = { preview, link: this.makeLink({ isSilent: true }) };
    return this.#preparedLink?.link;
  };

  copyLink = async (): Promise<void> => {
    const text = await this.createText();
    if (text && (await copyText(text))) showQeshToast(tr('copied_done'), tr('copied_done_message'), 'success');
  };

  shareLink = async (): Promise<void> => {
    const text = await this.createText();
    if (text) await DynamicLinkService.instance.shareDynamicLink({ link: text });
  };

  /** Shares the QR code as a file, or saves it if the browser can't share files. */
  shareCode = async (picture: File): Promise<void> => {
    if ((await shareFile(picture, this.#campaign()?.qrCode ?? '')) === 'unavailable') this.saveCode(picture);
  };

  saveCode = (picture: File): void => {
    saveFile(picture, `${this.#campaign()?.id}.PNG`);
    showQeshToast(tr('image downloaded'), tr('image downloaded successfully'), 'success');
  };

  /** Returns the text to share. If the link can't be created, tells the user and returns undefined. */
  private async createText(): Promise<string | undefined> {
    const link = (await this.prepare()) ?? (await this.makeLink());
    const campaign = this.#campaign();
    return link && campaign && shareText(campaign, language.code, shareCaptions(language.code), link);
  }

  private async makeLink({ isSilent = false } = {}): Promise<string | undefined> {
    const campaign = this.#campaign();
    if (!campaign?.id) return undefined;
    return DynamicLinkService.instance.createDynamicLink({
      applicationType: 'user',
      urlParams: `?${new URLSearchParams({ campaignId: campaign.id })}`,
      socialMetaTagParameters: previewOf(campaign),
      isSilent,
    });
  }
}

/** In characters. Messengers do not show longer descriptions, and the link service rejects very long ones. */
const maxDescriptionLength = 500;

function previewOf({ campaignNumber = '', description = '', imagesURLs = [], hasThumbnail, thumbnailURL }: Campaign) {
  const image = (hasThumbnail && thumbnailURL) || imagesURLs[0];
  const shortDescription = Array.from(description).slice(0, maxDescriptionLength).join('');
  const title = `${tr('campaign')} ${withoutNumberPrefix(campaignNumber)}`;
  return { title, description: shortDescription, ...(image && { imageUrl: image }) };
}
