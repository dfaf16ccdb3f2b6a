import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { logFailure } from '#core/data/logFailure.ts';
import type { Service } from '#core/models/Service.ts';
import { ServicesRepo } from '#core/repositories/ServicesRepo.ts';
import { remoteConfig } from '#platform/remoteConfig.ts';

const fiveHours = 5 * 60 * 60;

/** Services offered in the menu, shared by all navigation bars. Reloaded whenever a new bar is created. */
export class OfferedServices {
  static readonly instance = new OfferedServices();

  /** Absent until loaded. */
  services: Service[] | undefined;

  constructor() {
    makeAutoObservable(this, { services: observableRef, maxNumOrders: false });
  }

  /** Maximum number of open orders per user. */
  get maxNumOrders(): number {
    const limit = remoteConfig.number('max_num_user_order');
    return Number.isInteger(limit) ? (limit as number) : 2;
  }

  async refresh(): Promise<void> {
    remoteConfig.fetch({ olderThanSeconds: fiveHours }).catch(() => {});
    try {
      const services = await ServicesRepo.instance.getActiveParentService();
      runInAction(() => {
        this.services = services;
      });
    } catch (error) {
      logFailure('services', error);
    }
  }
}
