import { makeAutoObservable, runInAction, when } from 'mobx';
import type { Service } from '#core/models/Service.ts';
import type { ServiceOrder } from '#core/models/ServiceOrder.ts';
import { ServicesRepo } from '#core/repositories/ServicesRepo.ts';
import { AsyncData } from '#core/widgets/AsyncData.ts';
import { createOrder, type OrderStart, orderValuesOf, priceTypeOf } from '../createOrder.ts';

export class NewServiceOrderTypeScreenProvider {
  readonly subServices: AsyncData<Service[]>;
  selectedId: string | undefined;
  /** All following steps edit this order, so their values are kept when the user comes back here. */
  readonly #order: ServiceOrder;
  #stopReaction = () => {};
  readonly #onNext: (order: ServiceOrder) => unknown;

  constructor(start: OrderStart, onNext: (order: ServiceOrder) => unknown) {
    this.#onNext = onNext;
    this.#order = createOrder('service', start);
    this.subServices = new AsyncData(() => ServicesRepo.instance.getSubServices(`${start.parentService.id}`));
    makeAutoObservable(this, { subServices: false }, { autoBind: true });
  }

  start(): void {
    void this.subServices.start();
    this.#stopReaction = when(() => this.subServices.state === 'done', this.chooseOnlySubService);
  }

  dispose(): void {
    this.#stopReaction();
  }

  get selectedSubService(): Service | undefined {
    return this.subServices.value?.find(({ id }) => id === this.selectedId);
  }

  /** Selects the sub-service. If it is already selected, deselects it. */
  changeSelectItem({ id }: Service): void {
    this.selectedId = id === this.selectedId ? undefined : id;
  }

  goNext(): void {
    if (!this.selectedSubService) return;
    const orderValues = { ...orderValuesOf(this.selectedSubService), ...priceTypeOf(this.selectedSubService) };
    runInAction(() => Object.assign(this.#order, orderValues));
    this.#onNext(this.#order);
  }

  private chooseOnlySubService(): void {
    const [only, ...others] = this.subServices.value ?? [];
    if (!only || others.length > 0) return;
    this.selectedId = only.id;
    this.goNext();
  }
}
