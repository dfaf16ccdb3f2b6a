import { makeAutoObservable, observableRef, reaction } from 'mobx';
import type { Campaign } from '#core/models/Campaign.ts';
import { CategoryCache } from '#core/repositories/CategoryCache.ts';
import { previewOf } from '#core/repositories/campaigns/answers.ts';
import { isPreparingMedia } from '#core/widgets/attributes/mediaAnswers.ts';
import { removeInapplicableAnswers } from '../features.ts';
import { publishCampaign } from '../publishCampaign.tsx';

export class NewDynamicCampaignPreviewScreenProvider {
  previewedCampaign: Campaign;
  isStored = false;
  #stopWatchingFiles = () => {};
  readonly #campaign: Campaign;

  constructor(campaign: Campaign) {
    this.#campaign = campaign;
    this.previewedCampaign = previewOf(campaign, removeInapplicableAnswers);
    makeAutoObservable(this, { previewedCampaign: observableRef }, { autoBind: true });
  }

  start(): void {
    void CategoryCache.instance.preload();
    // Update the preview when files are added, because the app may still be compressing a video when this screen opens.
    this.#stopWatchingFiles = reaction(
      () => this.#campaign.pages.flatMap(({ attributes }) => attributes.map(({ pickedFiles }) => pickedFiles)),
      this.reload,
    );
  }

  dispose(): void {
    this.#stopWatchingFiles();
  }

  get isReady(): boolean {
    return !isPreparingMedia(this.#campaign.pages);
  }

  /** Updates the preview with the latest answers. Does nothing after publishing, when the form can't be edited. */
  reload(): void {
    if (!this.isStored) this.previewedCampaign = previewOf(this.#campaign, removeInapplicableAnswers);
  }

  publish(): Promise<void> {
    return publishCampaign(this.#campaign, this.markStored);
  }

  private markStored(): void {
    this.isStored = true;
  }
}
