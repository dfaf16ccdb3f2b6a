import { makeAutoObservable, runInAction, when } from 'mobx';
import type { Service } from '#core/models/Service.ts';
import type { ServiceOrder } from '#core/models/ServiceOrder.ts';
import { ServicesRepo } from '#core/repositories/ServicesRepo.ts';
import { Reading } from '#core/widgets/Reading.ts';
import { beginOrder, type OrderStart, priceTypeOf, termsOf } from '../openOrder.ts';

export class NewServiceOrderTypeScreenProvider {
  readonly parts: Reading<Service[]>;
  chosenId: string | undefined;
  /** The same order is passed to all following steps, so their values are kept when the user comes back here. */
  readonly #order: ServiceOrder;
  #stopReaction = () => {};
  readonly #onNext: (order: ServiceOrder) => unknown;

  constructor(start: OrderStart, onNext: (order: ServiceOrder) => unknown) {
    this.#onNext = onNext;
    this.#order = beginOrder('service', start);
    this.parts = new Reading(() => ServicesRepo.instance.getSubServices(`${start.parentService.id}`));
    makeAutoObservable(this, { parts: false }, { autoBind: true });
  }

  start(): void {
    void this.parts.start();
    this.#stopReaction = when(() => this.parts.state === 'done', this.chooseOnlySubService);
  }

  dispose(): void {
    this.#stopReaction();
  }

  get chosen(): Service | undefined {
    return this.parts.value?.find(({ id }) => id === this.chosenId);
  }

  /** Selects a sub-service. A second tap clears the selection. */
  changeSelectItem({ id }: Service): void {
    this.chosenId = id === this.chosenId ? undefined : id;
  }

  goNext(): void {
    if (!this.chosen) return;
    const orderValues = { ...termsOf(this.chosen), ...priceTypeOf(this.chosen) };
    runInAction(() => Object.assign(this.#order, orderValues));
    this.#onNext(this.#order);
  }

  private chooseOnlySubService(): void {
    const [only, ...others] = this.parts.value ?? [];
    if (!only || others.length > 0) return;
    this.chosenId = only.id;
    this.goNext();
  }
}
