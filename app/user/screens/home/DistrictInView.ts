import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import type { District } from '#core/models/District.ts';
import { MapRepo } from '#core/repositories/MapRepo.ts';
import { network } from '#platform/network.ts';
import type { GeoPoint } from '#wire/values.ts';

/** The district that the map shows. While there is no network, the former one stays. */
export class DistrictInView {
  /** Absent where nothing has a name. */
  district: District | undefined;
  isLoading = true;
  #latest = 0;
  #stopWaiting = () => {};

  constructor() {
    makeAutoObservable(this, { district: observableRef }, { autoBind: true });
  }

  async find(place: GeoPoint): Promise<void> {
    this.dispose();
    const question = this.#latest;
    this.isLoading = true;
    const answer = await MapRepo.instance.getDistrictFromLatLng(place).catch(() => 'failed' as const);
    const hasFailed = answer === 'failed';
    // The service that names places can fail alone, while the map moves on.
    const isOffline = hasFailed && !(await network.servicesAnswer());
    runInAction(() => {
      if (question !== this.#latest) return;
      if (hasFailed) {
        // It may have answered, but with an error; or others have come through meanwhile.
        network.noteLoss();
        this.#stopWaiting = network.onReturn(() => void this.find(place));
      }
      if (!isOffline) this.district = !hasFailed && answer?.isNamed ? answer : undefined;
      this.isLoading = hasFailed && !this.district;
    });
  }

  dispose(): void {
    this.#latest++;
    this.#stopWaiting();
  }
}
