import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import type { District } from '#core/models/District.ts';
import { MapRepo } from '#core/repositories/MapRepo.ts';
import { network } from '#platform/network.ts';
import type { GeoPoint } from '#wire/values.ts';

/** The district that the user is looking at. While offline, the previous district is kept. */
export class DistrictInView {
  district: District | undefined;
  isLoading = true;
  #lastRequestId = 0;
  #cancelRetry = () => {};

  constructor() {
    makeAutoObservable(this, { district: observableRef }, { autoBind: true });
  }

  async load(place: GeoPoint): Promise<void> {
    this.dispose();
    const requestId = this.#lastRequestId;
    this.isLoading = true;
    const result = await MapRepo.instance.getDistrictFromLatLng(place).catch(() => 'failed' as const);
    const hasFailed = result === 'failed';
    const isOffline = hasFailed && !(await network.canReachServices());
    runInAction(() => {
      if (requestId !== this.#lastRequestId) return;
      if (hasFailed) {
        // `onReachableAgain` only works after a connection loss was reported, so report one.
        network.reportUnreachable();
        this.#cancelRetry = network.onReachableAgain(() => void this.load(place));
      }
      if (!isOffline) this.district = !hasFailed && result?.isNamed ? result : undefined;
      this.isLoading = hasFailed && !this.district;
    });
  }

  dispose(): void {
    this.#lastRequestId++;
    this.#cancelRetry();
  }
}
