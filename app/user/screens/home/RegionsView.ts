import { makeAutoObservable, observableRef } from 'mobx';
import type { Region } from '#core/models/Region.ts';
import type { MapMarker } from '#core/widgets/map/mapTypes.ts';
import type { HomeCamera } from './HomeCamera.ts';

/** The whole country with its regions in place of campaigns, and whether the map shows the ground from above. */
export class RegionsView {
  isRegionsView = false;
  /** Off while the view opens or closes. */
  regionsButtonEnabled = true;
  regions: Region[] | undefined;
  regionMarkers: readonly MapMarker[] = [];
  isHybridMap = false;

  constructor(protected readonly camera: HomeCamera) {
    makeAutoObservable<RegionsView, 'camera'>(
      this,
      { camera: false, regions: observableRef, regionMarkers: observableRef },
      { autoBind: true },
    );
  }

  /** Shows the regions and flies up to where all of them can be seen. */
  async enter(): Promise<void> {
    this.isRegionsView = true;
  }

  /** The camera stays where it is. */
  leave(): void {
    this.isRegionsView = false;
    this.regionMarkers = [];
  }

  changeGoogleStyle(): void {
    this.isHybridMap = !this.isHybridMap;
  }
}
