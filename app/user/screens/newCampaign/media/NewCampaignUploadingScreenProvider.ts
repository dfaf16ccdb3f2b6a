import { isObservableProp, makeAutoObservable, makeObservable, observableRef, runInAction } from 'mobx';
import type { Campaign } from '#core/models/Campaign.ts';
import type { PickedFile } from '#core/models/PickedFile.ts';
import { chooseMedia } from '#core/screens/media/chooseMedia.tsx';
import { mediaWorkOf } from '#core/screens/media/MediaWork.ts';
import type { UploadingFiles } from '#core/widgets/media/uploadingFiles.ts';

/**
 * Picked files are added to the advertisement immediately and are kept when the user goes back. A video that is still
 * being compressed is added when it is ready, even if the user has left this step.
 */
export class NewCampaignUploadingScreenProvider {
  /**
   * Uploaded pictures. If the user removes one here, it is removed from the advertisement when the step is finished.
   */
  imageUrls: readonly string[] = [];
  videoUrls: readonly string[] = [];
  readonly #campaign: Campaign;

  constructor(campaign: Campaign) {
    if (!isObservableProp(campaign, 'pickedFiles')) makeObservable(campaign, { pickedFiles: observableRef });
    this.#campaign = campaign;
    this.restore();
    makeAutoObservable(this, { imageUrls: observableRef, videoUrls: observableRef }, { autoBind: true });
  }

  get files(): readonly PickedFile[] {
    return this.#campaign.pickedFiles;
  }

  get isPreparing(): boolean {
    return mediaWorkOf(this.#campaign).isUnderWay;
  }

  get isEmpty(): boolean {
    return this.files.length + this.imageUrls.length + this.videoUrls.length === 0;
  }

  async selectFiles(): Promise<void> {
    const campaign = this.#campaign;
    const picked = await chooseMedia({
      sources: ['camera', 'video', 'gallery'],
      shortVideos: true,
      work: mediaWorkOf(campaign),
    });
    runInAction(() => {
      campaign.pickedFiles = [...campaign.pickedFiles, ...picked];
    });
  }

  remove({ kind, index }: Parameters<UploadingFiles['onRemove']>[0]): void {
    if (kind === 'file') this.#campaign.pickedFiles = this.#campaign.pickedFiles.toSpliced(index, 1);
    else if (kind === 'image') this.imageUrls = this.imageUrls.toSpliced(index, 1);
    else this.videoUrls = this.videoUrls.toSpliced(index, 1);
  }

  restore(): void {
    const { isDefaultImage, imagesURLs = [], videoURLs = [] } = this.#campaign;
    // Leave out the default picture, because the advertiser did not upload it.
    this.imageUrls = isDefaultImage ? [] : imagesURLs;
    this.videoUrls = videoURLs;
  }

  write(): void {
    const campaign = this.#campaign;
    if (!campaign.isDefaultImage) campaign.imagesURLs = [...this.imageUrls];
    campaign.videoURLs = [...this.videoUrls];
  }
}
