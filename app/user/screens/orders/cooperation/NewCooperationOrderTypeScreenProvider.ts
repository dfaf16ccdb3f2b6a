import { makeAutoObservable, runInAction } from 'mobx';
import type { Service } from '#core/models/Service.ts';
import type { ServiceOrder } from '#core/models/ServiceOrder.ts';
import { ServicesRepo } from '#core/repositories/ServicesRepo.ts';
import { Reading } from '#core/widgets/Reading.ts';
import { beginOrder, type OrderStart } from '../openOrder.ts';

export class NewCooperationOrderTypeScreenProvider {
  readonly parts: Reading<Service[]>;
  readonly order: ServiceOrder;
  chosenId: string | undefined;

  constructor(start: OrderStart) {
    this.order = beginOrder('cooperation', start);
    this.parts = new Reading(() => ServicesRepo.instance.getSubServices(`${start.parentService.id}`));
    makeAutoObservable(this, { parts: false, order: false }, { autoBind: true });
  }

  start(): void {
    void this.parts.start();
  }

  get chosen(): Service | undefined {
    return this.parts.value?.find(({ id }) => id === this.chosenId);
  }

  choose(id: string): void {
    this.chosenId = id;
  }

  write(): void {
    const { chosen, order } = this;
    if (!chosen) return;
    const { code: serviceCode, priceFrom: offerPrice, isCash } = chosen;
    // Keep a description that the user has edited.
    const isEdited =
      order.description !== undefined && !this.parts.value?.some((part) => part.description === order.description);
    const description = isEdited ? order.description : chosen.description;
    runInAction(() => Object.assign(order, { serviceCode, offerPrice, isCash, description }));
  }
}
