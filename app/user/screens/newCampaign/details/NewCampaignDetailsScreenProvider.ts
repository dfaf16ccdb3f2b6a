import { makeAutoObservable, observableRef } from 'mobx';
import { Campaign } from '#core/models/Campaign.ts';
import { BuildingSidesRepo } from '#core/repositories/BuildingSidesRepo.ts';
import { AsyncData } from '#core/widgets/AsyncData.ts';
import type { Stored, StoredMap } from '#wire/values.ts';
import { emptyAnswers } from '../features.ts';

export const floors = Array.from({ length: 21 }, (_, floor) => String(floor));
export const leasings = ['daily', 'monthly', 'yearly'] as const;

export class NewCampaignDetailsScreenProvider {
  readonly sides = new AsyncData(() => BuildingSidesRepo.instance.getBuildingSides());
  /** Also contains the answers for the previous category, in case the user selects it again. */
  answers!: StoredMap;
  readonly #campaign: Campaign;

  constructor(campaign: Campaign) {
    this.#campaign = campaign;
    this.read();
    makeAutoObservable(this, { sides: false, answers: observableRef }, { autoBind: true });
  }

  start(): void {
    void this.sides.start();
  }

  get canContinue(): boolean {
    return (
      this.sides.value?.some(({ code }) => code !== undefined && code === this.answers.building_side_code) ?? false
    );
  }

  get coverage() {
    const { coverage } = this.answers;
    return Campaign.coverageTypes.filter((network) => Array.isArray(coverage) && coverage.includes(network));
  }

  answer(key: string, value: Stored): void {
    this.answers = { ...this.answers, [key]: value };
  }

  read(): void {
    this.answers = { ...emptyAnswers(), ...this.#campaign.moreDetails };
  }

  write(): void {
    this.#campaign.moreDetails = this.answers;
    this.#campaign.isActive = true;
  }
}
