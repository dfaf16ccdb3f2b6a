import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { tr } from '#core/localization/tr.ts';
import type { Region } from '#core/models/Region.ts';
import { MapRepo } from '#core/repositories/MapRepo.ts';
import type { MapMarker } from '#core/widgets/map/mapTypes.ts';
import { country, regionMarker } from '#core/widgets/map/regions.ts';
import { showQeshToast } from '#core/widgets/notices/showQeshToast.tsx';
import type { HomeCamera } from './HomeCamera.ts';

/** The whole country with its regions in place of campaigns, and whether the map shows the ground from above. */
export class RegionsView {
  isRegionsView = false;
  isReading = false;
  /** Off while the view opens. */
  regionsButtonEnabled = true;
  regions: Region[] = [];
  isHybridMap = false;
  readonly #camera: HomeCamera;
  readonly #chosen: () => void;

  /** Somebody has chosen a region, and the map flies there. */
  constructor(camera: HomeCamera, chosen: () => void) {
    this.#camera = camera;
    this.#chosen = chosen;
    makeAutoObservable(this, { regions: observableRef }, { autoBind: true });
  }

  get regionMarkers(): MapMarker[] {
    return this.regions.flatMap((region) => regionMarker(region, () => this.showRegion(region)) ?? []);
  }

  /** Answers whether there are regions to be shown, and tells the person if not. */
  async read(): Promise<boolean> {
    this.isReading = true;
    const regions = await MapRepo.instance.getRegions();
    runInAction(() => {
      this.regions = regions;
      this.isReading = false;
    });
    if (regions.length === 0) showQeshToast(tr('something_wrong'), tr('something_wrong_msg'), 'failure');
    return regions.length > 0;
  }

  /** Shows the regions and flies up to where all of them can be seen. */
  async enter(): Promise<void> {
    this.isRegionsView = true;
    this.regionsButtonEnabled = false;
    await this.#camera.showPlaces([country.southWest, country.northEast], { sides: 0 });
    runInAction(() => {
      this.regionsButtonEnabled = true;
    });
  }

  /** The camera stays where it is. */
  leave(): void {
    this.isRegionsView = false;
  }

  changeGoogleStyle(): void {
    this.isHybridMap = !this.isHybridMap;
  }

  private showRegion({ center }: Region): void {
    this.leave();
    this.#chosen();
    if (center) void this.#camera.flyTo({ target: center, zoom: 10 });
  }
}
