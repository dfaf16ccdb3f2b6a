import { makeAutoObservable, runInAction } from 'mobx';
import type { Service } from '#core/models/Service.ts';
import type { ServiceOrder } from '#core/models/ServiceOrder.ts';
import { ServicesRepo } from '#core/repositories/ServicesRepo.ts';
import { AsyncData } from '#core/widgets/AsyncData.ts';
import { createOrder, type OrderStart } from '../createOrder.ts';

export class NewCooperationOrderTypeScreenProvider {
  readonly subServices: AsyncData<Service[]>;
  readonly order: ServiceOrder;
  selectedId: string | undefined;

  constructor(start: OrderStart) {
    this.order = createOrder('cooperation', start);
    this.subServices = new AsyncData(() => ServicesRepo.instance.getSubServices(`${start.parentService.id}`));
    makeAutoObservable(this, { subServices: false, order: false }, { autoBind: true });
  }

  start(): void {
    void this.subServices.start();
  }

  get selectedService(): Service | undefined {
    return this.subServices.value?.find(({ id }) => id === this.selectedId);
  }

  choose(id: string): void {
    this.selectedId = id;
  }

  write(): void {
    const { selectedService, order } = this;
    if (!selectedService) return;
    const { code: serviceCode, priceFrom: offerPrice, isCash } = selectedService;
    // Keep the description if the user has edited it. An unedited description is a copy of a service's description.
    const isEdited =
      order.description !== undefined &&
      !this.subServices.value?.some((part) => part.description === order.description);
    const description = isEdited ? order.description : selectedService.description;
    runInAction(() => Object.assign(order, { serviceCode, offerPrice, isCash, description }));
  }
}
