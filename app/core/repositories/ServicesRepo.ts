// The catalogue of services that customers can order. Services with a higher priority are listed first.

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
    return sortByPriority(await findServices((query) => query.where('parent_id', 'equal', null)));
  }

  async getActiveParentService(): Promise<Service[]> {
    return withoutDeleted(await this.getParentServices());
  }

  async getSubServices(parentId: string): Promise<Service[]> {
    return withoutDeleted(await this.getServicesForParentService(parentId));
  }

  /** Returns the services in a group, including withdrawn ones. */
  async getServicesForParentService(parentId: string): Promise<Service[]> {
    return sortByPriority(await findServices((query) => query.where('parent_id', 'equal', parentId)));
  }

  /** Returns all services with this code. There can be more than one. */
  getServiceByCode(code: string): Promise<Service[]> {
    return findServices((query) => query.where('code', 'equal', code));
  }

  /** Returns the whole catalogue. Includes withdrawn services, because old orders still refer to them. */
  async getAllServices(): Promise<Service[]> {
    return sortByPriority(await FirestoreService.instance.getCollectionList({ path: 'services', builder }));
  }

  getRentContractPrices(): Promise<RentContractPrices> {
    return FirestoreService.instance.getDocumentSnapshot({
      path: 'configurations/rent_contract',
      builder: (map = {}) => RentContractPrices.fromMap(map),
    });
  }

  /**
   * Returns the current price of an order in whole riyals. Undefined if the order is paid in cash or its service has no
   * price. If several services have the same code, the lowest price is used.
   */
  async getPriceFor({ serviceCode = '', orderType, contractType, isCash }: ServiceOrder): Promise<number | undefined> {
    if (isCash) return undefined;
    const prices =
      orderType === 'notarization'
        ? [(await this.getRentContractPrices())[contractType ?? 'housing']]
        : (await this.getServiceByCode(serviceCode))
            .filter((service) => !service.isCash)
            .map(({ priceFrom }) => priceFrom);
    const knownPrices = prices.filter((price) => price !== undefined).map(Math.trunc);
    return knownPrices.length > 0 ? Math.min(...knownPrices) : undefined;
  }

  /** Returns the services that can be ordered, but no groups. Photography is the only service outside of a group. */
  async getServices(): Promise<Service[]> {
    const all = await this.getAllServices();
    return withoutDeleted(all.filter(({ parentId, code }) => parentId || code === photographyCode));
  }
}

const builder = (map: StoredMap | undefined, id: string) => Service.fromMap(map, id);

function findServices(queryBuilder: (query: DocumentQuery) => DocumentQuery): Promise<Service[]> {
  return FirestoreService.instance.getCollectionListWithCondition({
    path: 'services',
    builder,
    queryBuilder,
  });
}

function sortByPriority(services: Service[]): Service[] {
  return services.sort((one, other) => other.priority - one.priority);
}

function withoutDeleted(services: Service[]): Service[] {
  return services.filter(({ deleted }) => !deleted);
}
