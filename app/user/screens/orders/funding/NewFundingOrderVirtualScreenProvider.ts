import { makeAutoObservable, runInAction } from 'mobx';
import { FundingService } from '#core/models/enumerations.ts';
import type { Service } from '#core/models/Service.ts';
import type { ServiceOrder } from '#core/models/ServiceOrder.ts';
import { type FundingEstimate, FundingRepo } from '#core/repositories/FundingRepo.ts';
import { ServicesRepo } from '#core/repositories/ServicesRepo.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { AsyncData } from '#core/widgets/AsyncData.ts';
import { createOrder, type OrderStart } from '../createOrder.ts';
import { NewFundingOrderDetailsScreenProvider } from './NewFundingOrderDetailsScreenProvider.ts';

export class NewFundingOrderVirtualScreenProvider {
  readonly services: AsyncData<Service[]>;
  readonly order: ServiceOrder;
  isCalculating = false;
  /** Created when the user first opens the order form, then reused so that the form keeps its values. */
  #details: NewFundingOrderDetailsScreenProvider | undefined;

  constructor(start: OrderStart) {
    const values = { fundingService: 'shl', firstBuilding: false, supportedFromMinistry: false } as const;
    this.order = createOrder('funding', start, values);
    this.services = new AsyncData(() => ServicesRepo.instance.getSubServices(`${start.parentService.id}`));
    makeAutoObservable(this, { services: false, order: false }, { autoBind: true });
  }

  start(): void {
    void this.services.start();
  }

  /** Index of the selected funding provider. */
  get page(): number {
    return FundingService.indexOf(this.order.fundingService ?? 'shl');
  }

  /** Whether all fields that the selected provider needs for the calculation are filled in. */
  get isCalculationEnabled(): boolean {
    const { order } = this;
    if (order.userAge === undefined || !order.fundingType) return false;
    if (order.fundingService !== 'shl') return order.buildingPrice !== undefined && order.salaryTotal !== undefined;
    const hasAmounts = order.salaryNet !== undefined && order.financialObligations !== undefined;
    return hasAmounts && order.workType !== undefined && order.nationalityType !== undefined;
  }

  onPageChanged(page: number): void {
    this.order.fundingService = FundingService[page];
  }

  /** Returns the loan estimate. If the calculation fails, shows an error message and returns undefined. */
  async calculateFunding(): Promise<FundingEstimate | undefined> {
    this.isCalculating = true;
    try {
      return await FundingRepo.instance.calculateFund(this.order);
    } catch (error) {
      FeedbackService.instance.showFailure(error);
    } finally {
      runInAction(() => {
        this.isCalculating = false;
      });
    }
    return undefined;
  }

  /** Prepares the order and returns the state of its form. Returns undefined if there is no service to order. */
  goNext(): NewFundingOrderDetailsScreenProvider | undefined {
    const [service] = this.services.value ?? [];
    if (!service) return undefined;
    const { code, priceFrom, isCash, description } = service;
    Object.assign(this.order, { serviceCode: code, offerPrice: priceFrom, isCash, description });
    this.#details ??= new NewFundingOrderDetailsScreenProvider(this.order);
    return this.#details;
  }
}
