import { makeAutoObservable, reaction } from 'mobx';
import type { Attributes } from '#core/models/Attributes.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import type { Pages } from '#core/models/Pages.ts';
import { CategoryCache } from '#core/repositories/CategoryCache.ts';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import { setAnswers } from '#core/widgets/attributes/answers.ts';
import { isPreparingMedia } from '#core/widgets/attributes/mediaAnswers.ts';
import { isAsked, unansweredFields, updateDependentAnswers } from './formRules.ts';
import { prepareForm } from './prepareForm.ts';

/** State of the form. Answers are written directly to the advertisement. */
export class NewCampaignDynamicDetailsScreenProvider {
  readonly pages: readonly Pages[];
  pageIndex: number;
  /** Fields that were already unanswered when the edit began. The user can finish the edit without answering them. */
  readonly #initiallyUnanswered: readonly Attributes[];
  readonly #initialAnswers = new Map<Attributes, Pick<Attributes, 'values' | 'pickedFiles' | 'urlFiles'>>();
  #stopUpdating = () => {};
  readonly #campaign: Campaign;

  constructor(
    campaign: Campaign,
    readonly isEdit: boolean,
  ) {
    this.#campaign = campaign;
    prepareForm(campaign, SettingsProvider.instance.appUser);
    this.pages = campaign.pages.toSorted((one, other) => (one.pageNumber ?? 0) - (other.pageNumber ?? 0));
    this.pageIndex = Math.max(
      this.pages.findIndex(({ pageNumber }) => pageNumber === campaign.currentPage),
      0,
    );
    this.#initiallyUnanswered = unansweredFields(this.page, { isEdit });
    for (const field of this.page.attributes) {
      const { values, pickedFiles, urlFiles } = field;
      this.#initialAnswers.set(field, { values, pickedFiles, urlFiles });
    }
    makeAutoObservable(this, { pages: false, isEdit: false }, { autoBind: true });
  }

  start(): void {
    void CategoryCache.instance.preload();
    this.#stopUpdating = reaction(
      () => [this.page, this.pageOfCategory, ...this.page.attributes.map(({ values }) => values)],
      () => updateDependentAnswers(this.page, this.pageOfCategory),
      { fireImmediately: true },
    );
  }

  dispose(): void {
    this.#stopUpdating();
  }

  get page(): Pages {
    return this.pages[this.pageIndex] as Pages;
  }

  get isLast(): boolean {
    return this.pageIndex === this.pages.length - 1;
  }

  get canContinue(): boolean {
    return unansweredFields(this.page).length === 0 && !isPreparingMedia([this.page]);
  }

  /** The page's field for photos and videos, if it is empty. */
  get emptyMedia(): Attributes | undefined {
    const media = this.page.attributes.find((attribute) => attribute.isMedia && isAsked(this.page, attribute));
    return media?.hasAnswer ? undefined : media;
  }

  /** Required fields that were cleared in this edit, or that became required through it. */
  get newlyUnanswered(): Attributes[] {
    return unansweredFields(this.page, { isEdit: this.isEdit }).filter(
      (field) => !this.#initiallyUnanswered.includes(field),
    );
  }

  /** Restores the previous values of the fields in `newlyUnanswered` and of all fields that are related to them. */
  restoreMissing(): void {
    const { newlyUnanswered } = this;
    const groups = new Set(newlyUnanswered.flatMap(({ relatedId }) => relatedId || []));
    for (const field of this.page.attributes)
      if (newlyUnanswered.includes(field) || groups.has(field.relatedId ?? ''))
        setAnswers(field, this.#initialAnswers.get(field) ?? {});
  }

  changePage(offset: 1 | -1): void {
    this.pageIndex = Math.min(Math.max(this.pageIndex + offset, 0), this.pages.length - 1);
  }

  private get pageOfCategory(): Pages | undefined {
    const { pages } = CategoryCache.instance.categoryOf(this.#campaign) ?? {};
    return pages?.find(({ pageNumber }) => pageNumber === this.page.pageNumber);
  }
}
