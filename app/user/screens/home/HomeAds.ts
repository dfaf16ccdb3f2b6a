import { makeAutoObservable, observableRef } from 'mobx';
import type { SponsoredAds } from '#core/models/SponsoredAds.ts';
import type { MapMarker } from '#core/widgets/map/mapTypes.ts';
import type { GeoPoint } from '#wire/values.ts';

/** Paid advertisements: in a dialog after the start, in a strip over the map, and on the map itself. */
export class HomeAds {
  vipAds: SponsoredAds[] = [];
  topMapAds: SponsoredAds[] = [];
  dismissedTopMapAds: SponsoredAds[] = [];
  onMapAds: SponsoredAds[] = [];
  /** Those on the map, above all campaigns. */
  markers: readonly MapMarker[] = [];

  constructor() {
    makeAutoObservable(
      this,
      {
        vipAds: observableRef,
        topMapAds: observableRef,
        dismissedTopMapAds: observableRef,
        onMapAds: observableRef,
        markers: observableRef,
      },
      { autoBind: true },
    );
  }

  get topMapAdsShowed(): boolean {
    return this.topMapAds.length > 0;
  }

  /** Called with each load of the map, for the place in its middle. */
  load(_place: GeoPoint, _zoom: number): void {}

  /** Resolves when the dialog has closed, or at once when there is nothing to show. */
  async showSponsoredVipAds(): Promise<void> {}

  /** Called when the person returns to the map. */
  dismissSponsoredAdsDialog(): void {}
}
