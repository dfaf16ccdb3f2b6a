import { runInAction } from 'mobx';
import type { ContractType } from '#core/models/enumerations.ts';
import type { ServiceOrder } from '#core/models/ServiceOrder.ts';
import { ServicesRepo } from '#core/repositories/ServicesRepo.ts';
import { Reading } from '#core/widgets/Reading.ts';
import { beginOrder, type OrderStart } from '../openOrder.ts';

export class NewNotarizationOrderTypeScreenProvider {
  /** The service behind all contracts, and what each kind of them costs. */
  readonly offered: Reading<Awaited<ReturnType<typeof readOffered>>>;
  readonly order: ServiceOrder;

  constructor(start: OrderStart) {
    this.order = beginOrder('notarization', start);
    this.offered = new Reading(() => readOffered(`${start.parentService.id}`));
  }

  /** Whoever comes back to an order that they have begun chooses anew, at the price of now. */
  start(): void {
    runInAction(() => Object.assign(this.order, { contractType: undefined }));
    void this.offered.start();
  }

  /** The order takes on what a contract of this kind costs. */
  choose(contractType: ContractType): void {
    const { service, prices } = this.offered.value ?? {};
    runInAction(() =>
      Object.assign(this.order, {
        contractType,
        offerPrice: prices?.[contractType],
        serviceCode: service?.code,
        isCash: service?.isCash,
        description: service?.description,
      }),
    );
  }
}

async function readOffered(parentId: string) {
  const [[service], prices] = await Promise.all([
    ServicesRepo.instance.getSubServices(parentId),
    ServicesRepo.instance.getRentContractPrices(),
  ]);
  return { service, prices };
}
