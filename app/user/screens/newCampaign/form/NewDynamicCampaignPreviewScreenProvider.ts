import { makeAutoObservable, observableRef, reaction } from 'mobx';
import type { Campaign } from '#core/models/Campaign.ts';
import { asItWillBeRead } from '#core/repositories/campaigns/answers.ts';
import { KnownCategories } from '#core/repositories/KnownCategories.ts';
import { isPreparingMedia } from '#core/widgets/attributes/mediaAnswers.ts';
import { publish } from '../afterPublishing.tsx';
import { clearUnasked } from '../features.ts';

export class NewDynamicCampaignPreviewScreenProvider {
  shown: Campaign;
  isStored = false;
  #stopWatchingFiles = () => {};
  readonly #campaign: Campaign;

  constructor(campaign: Campaign) {
    this.#campaign = campaign;
    this.shown = asItWillBeRead(campaign, clearUnasked);
    makeAutoObservable(this, { shown: observableRef }, { autoBind: true });
  }

  start(): void {
    void KnownCategories.instance.prepare();
    // A video may finish compressing while this screen is open.
    this.#stopWatchingFiles = reaction(
      () => this.#campaign.pages.flatMap(({ attributes }) => attributes.map(({ pickedFiles }) => pickedFiles)),
      this.comeBack,
    );
  }

  dispose(): void {
    this.#stopWatchingFiles();
  }

  get isReady(): boolean {
    return !isPreparingMedia(this.#campaign.pages);
  }

  /** Refreshes the preview, because the user may have edited pages of the form. */
  comeBack(): void {
    if (!this.isStored) this.shown = asItWillBeRead(this.#campaign, clearUnasked);
  }

  publish(): Promise<void> {
    return publish(this.#campaign, this.markStored);
  }

  private markStored(): void {
    this.isStored = true;
  }
}
