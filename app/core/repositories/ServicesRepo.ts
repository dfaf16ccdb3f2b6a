// The catalogue of services that customers can order. Lists are sorted by descending priority.

import { photographyCode } from '#wire/directServices.ts';
import type { StoredMap } from '#wire/values.ts';
import type { DocumentQuery } from '../data/DocumentQuery.ts';
import { FirestoreService } from '../data/FirestoreService.ts';
import { RentContractPrices } from '../models/RentContractPrices.ts';
import { Service } from '../models/Service.ts';
import type { ServiceOrder } from '../models/ServiceOrder.ts';

export class ServicesRepo {
  static readonly instance = new ServicesRepo();

  /** Returns the top level of the catalogue, including withdrawn services. */
  async getParentServices(): Promise<Service[]> {
    return sorted(await find((query) => query.where('parent_id', 'equal', null)));
  }

  async getActiveParentService(): Promise<Service[]> {
    return active(await this.getParentServices());
  }

  async getSubServices(parentId: string): Promise<Service[]> {
    return active(await this.getServicesForParentService(parentId));
  }

  /** Includes withdrawn services. */
  async getServicesForParentService(parentId: string): Promise<Service[]> {
    return sorted(await find((query) => query.where('parent_id', 'equal', parentId)));
  }

  /** Several services can share a code. */
  getServiceByCode(code: string): Promise<Service[]> {
    return find((query) => query.where('code', 'equal', code));
  }

  /** Returns the whole catalogue. Includes withdrawn services, because old orders still refer to them. */
  async getAllServices(): Promise<Service[]> {
    return sorted(await FirestoreService.instance.getCollectionList({ path: 'services', builder }));
  }

  getRentContractPrices(): Promise<RentContractPrices> {
    return FirestoreService.instance.getDocumentSnapshot({
      path: 'configurations/rent_contract',
      builder: (map = {}) => RentContractPrices.fromMap(map),
    });
  }

  /**
   * Returns the current price of an order like this one, in whole riyals. Undefined if it is paid to the provider in
   * cash or has no price. If several services have the same code, the lowest price is used.
   */
  async getPriceFor({ serviceCode = '', orderType, contractType, isCash }: ServiceOrder): Promise<number | undefined> {
    if (isCash) return undefined;
    const prices =
      orderType === 'notarization'
        ? [(await this.getRentContractPrices())[contractType ?? 'housing']]
        : (await this.getServiceByCode(serviceCode)).filter((one) => !one.isCash).map(({ priceFrom }) => priceFrom);
    const known = prices.filter((price) => price !== undefined).map(Math.trunc);
    return known.length > 0 ? Math.min(...known) : undefined;
  }

  /** Returns the services that can be ordered, without the groups. */
  async getServices(): Promise<Service[]> {
    const all = await this.getAllServices();
    return active(all.filter(({ parentId, code }) => parentId || code === photographyCode));
  }
}

const builder = (map: StoredMap | undefined, id: string) => Service.fromMap(map, id);

function find(queryBuilder: (query: DocumentQuery) => DocumentQuery): Promise<Service[]> {
  return FirestoreService.instance.getCollectionListWithCondition({
    path: 'services',
    builder,
    queryBuilder,
  });
}

function sorted(services: Service[]): Service[] {
  return services.sort((one, other) => other.priority - one.priority);
}

function active(services: Service[]): Service[] {
  return services.filter(({ deleted }) => !deleted);
}
