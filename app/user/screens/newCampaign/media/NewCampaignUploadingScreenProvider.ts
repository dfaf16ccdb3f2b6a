import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import type { Campaign } from '#core/models/Campaign.ts';
import type { PickedFile } from '#core/models/PickedFile.ts';
import { chooseMedia } from '#core/screens/media/chooseMedia.tsx';
import { MediaWork } from '#core/screens/media/MediaWork.ts';
import type { UploadingFiles } from '#core/widgets/media/uploadingFiles.ts';

export class NewCampaignUploadingScreenProvider {
  readonly work = new MediaWork();
  files: readonly PickedFile[];
  /** Uploaded before. What is taken out here goes with the next step, and stays where that is not taken. */
  imageUrls: readonly string[];
  videoUrls: readonly string[];

  #isLeft = false;
  readonly #campaign: Campaign;
  readonly #isEdit: boolean;

  constructor(campaign: Campaign, isEdit: boolean) {
    this.#campaign = campaign;
    this.#isEdit = isEdit;
    const { pickedFiles, isDefaultImage, imagesURLs = [], videoURLs = [] } = campaign;
    this.files = pickedFiles;
    // The platform's own picture is none of the owner's.
    this.imageUrls = isDefaultImage ? [] : imagesURLs;
    this.videoUrls = videoURLs;
    makeAutoObservable(
      this,
      {
        work: false,
        files: observableRef,
        imageUrls: observableRef,
        videoUrls: observableRef,
      },
      { autoBind: true },
    );
  }

  get isEmpty(): boolean {
    return this.files.length + this.imageUrls.length + this.videoUrls.length === 0;
  }

  async selectFiles(): Promise<void> {
    const picked = await chooseMedia({ sources: ['camera', 'video', 'gallery'], shortVideos: true, work: this.work });
    runInAction(() => {
      this.files = [...this.files, ...picked];
    });
    // Whoever went a step back while a video was made smaller finds it on the way forward.
    if (this.#isLeft && !this.#isEdit) this.#campaign.pickedFiles = [...this.#campaign.pickedFiles, ...picked];
  }

  remove({ kind, index }: Parameters<UploadingFiles['onRemove']>[0]): void {
    if (kind === 'file') this.files = this.files.toSpliced(index, 1);
    else if (kind === 'image') this.imageUrls = this.imageUrls.toSpliced(index, 1);
    else this.videoUrls = this.videoUrls.toSpliced(index, 1);
  }

  dispose(): void {
    this.#isLeft = true;
  }

  write(): void {
    const campaign = this.#campaign;
    campaign.pickedFiles = [...this.files];
    if (!campaign.isDefaultImage) campaign.imagesURLs = [...this.imageUrls];
    campaign.videoURLs = [...this.videoUrls];
  }
}
