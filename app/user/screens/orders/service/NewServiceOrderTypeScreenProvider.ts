import { makeAutoObservable, when } from 'mobx';
import { AppCache } from '#core/data/AppCache.ts';
import { AuthService } from '#core/data/AuthService.ts';
import type { Service } from '#core/models/Service.ts';
import { ServiceOrder } from '#core/models/ServiceOrder.ts';
import { ServicesRepo } from '#core/repositories/ServicesRepo.ts';
import { Reading } from '#core/widgets/Reading.ts';
import { type OrderStart, priceTypeOf, termsOf } from '../openOrder.ts';

export class NewServiceOrderTypeScreenProvider {
  readonly parts: Reading<Service[]>;
  chosenId: string | undefined;
  /** Travels on from step to step, and keeps what was typed. */
  readonly #order: ServiceOrder;
  #forget = () => {};
  readonly #onNext: (order: ServiceOrder) => unknown;

  constructor(
    { parentService, previousPage, locationName, locationPoint }: OrderStart,
    onNext: (order: ServiceOrder) => unknown,
  ) {
    this.#onNext = onNext;
    AppCache.instance.cacheObject('previous_page', previousPage);
    const userUID = AuthService.instance.signedInUid();
    this.#order = new ServiceOrder({ orderType: 'service', userUID, locationName, locationPoint });
    this.parts = new Reading(() => ServicesRepo.instance.getSubServices(`${parentService.id}`));
    makeAutoObservable(this, { parts: false }, { autoBind: true });
  }

  start(): void {
    void this.parts.start();
    this.#forget = when(() => this.parts.state === 'done', this.chooseOnlyPart);
  }

  dispose(): void {
    this.#forget();
  }

  get chosen(): Service | undefined {
    return this.parts.value?.find(({ id }) => id === this.chosenId);
  }

  /** A second tap takes the choice back. */
  changeSelectItem({ id }: Service): void {
    this.chosenId = id === this.chosenId ? undefined : id;
  }

  goNext(): void {
    if (!this.chosen) return;
    Object.assign(this.#order, termsOf(this.chosen), priceTypeOf(this.chosen));
    this.#onNext(this.#order);
  }

  private chooseOnlyPart(): void {
    const [only, ...others] = this.parts.value ?? [];
    if (!only || others.length > 0) return;
    this.chosenId = only.id;
    this.goNext();
  }
}
