import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { tr } from '#core/localization/tr.ts';
import type { Region } from '#core/models/Region.ts';
import { MapRepo } from '#core/repositories/MapRepo.ts';
import type { MapMarker } from '#core/widgets/map/mapTypes.ts';
import { country, regionMarker } from '#core/widgets/map/regions.ts';
import { showQeshToast } from '#core/widgets/notices/showQeshToast.tsx';
import type { HomeCamera } from './HomeCamera.ts';

/** Shows the whole country with its regions instead of advertisements. */
export class RegionsView {
  isRegionsView = false;
  isLoading = false;
  /** False while the map is zooming out to the regions. */
  regionsButtonEnabled = true;
  regions: Region[] = [];
  readonly #camera: HomeCamera;
  readonly #onRegionSelected: () => void;

  /** `onRegionSelected` is called when the user selects a region, just before the map moves there. */
  constructor(camera: HomeCamera, onRegionSelected: () => void) {
    this.#camera = camera;
    this.#onRegionSelected = onRegionSelected;
    makeAutoObservable(this, { regions: observableRef }, { autoBind: true });
  }

  get regionMarkers(): MapMarker[] {
    return this.regions.flatMap((region) => regionMarker(region, () => this.showRegion(region)) ?? []);
  }

  /** Loads the regions. If there are none, shows an error message and returns false. */
  async load(): Promise<boolean> {
    this.isLoading = true;
    const regions = await MapRepo.instance.getRegions();
    runInAction(() => {
      this.regions = regions;
      this.isLoading = false;
    });
    if (regions.length === 0) showQeshToast(tr('something_wrong'), tr('something_wrong_msg'), 'failure');
    return regions.length > 0;
  }

  /** Shows the regions and zooms out until all of them are visible. */
  async show(): Promise<void> {
    this.isRegionsView = true;
    this.regionsButtonEnabled = false;
    await this.#camera.showPlaces([country.southWest, country.northEast], { sideMargin: 0 });
    runInAction(() => {
      this.regionsButtonEnabled = true;
    });
  }

  /** Hides the regions without moving the camera. */
  hide(): void {
    this.isRegionsView = false;
  }

  private showRegion({ center }: Region): void {
    this.hide();
    this.#onRegionSelected();
    if (center) void this.#camera.flyTo({ target: center, zoom: 10 });
  }
}
