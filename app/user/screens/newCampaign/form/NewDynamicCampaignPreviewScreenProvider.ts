import { makeAutoObservable, observableRef, reaction, runInAction } from 'mobx';
import type { Progress } from '#core/data/progress.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import { asItWillBeRead } from '#core/repositories/campaigns/answers.ts';
import { CampaignsRepo } from '#core/repositories/campaigns/CampaignsRepo.ts';
import { KnownCategories } from '#core/repositories/KnownCategories.ts';
import { save } from '#core/services/save.tsx';
import { isPreparingMedia } from '#core/widgets/attributes/mediaAnswers.ts';
import { followPublishing } from '../afterPublishing.tsx';
import { clearUnasked } from '../features.ts';

export class NewDynamicCampaignPreviewScreenProvider {
  shown: Campaign;
  isStored = false;
  #stopFollowing = () => {};
  readonly #campaign: Campaign;

  constructor(campaign: Campaign) {
    this.#campaign = campaign;
    this.shown = asItWillBeRead(campaign, clearUnasked);
    makeAutoObservable(this, { shown: observableRef }, { autoBind: true });
  }

  start(): void {
    void KnownCategories.instance.prepare();
    // A video can be ready only after the person has come back here.
    this.#stopFollowing = reaction(
      () => this.#campaign.pages.flatMap(({ attributes }) => attributes.map(({ pickedFiles }) => pickedFiles)),
      this.comeBack,
    );
  }

  dispose(): void {
    this.#stopFollowing();
  }

  get isReady(): boolean {
    return !isPreparingMedia(this.#campaign.pages);
  }

  /** Pages of the form may have been changed. */
  comeBack(): void {
    if (!this.isStored) this.shown = asItWillBeRead(this.#campaign, clearUnasked);
  }

  /** After a failure all answers and pictures are still there, and a second try makes no second advertisement. */
  async publish(): Promise<void> {
    const publish = (progress: Progress) =>
      CampaignsRepo.instance.createNewCampaign(this.#campaign, { progress, leaveOut: clearUnasked });
    await save(publish, {
      sends: this.#campaign,
      saved: () => {
        runInAction(() => {
          this.isStored = true;
        });
        return followPublishing(this.#campaign);
      },
    });
  }
}
