import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { isArabic } from '#core/localization/language.ts';
import type { Region } from '#core/models/Region.ts';
import { MapRepo } from '#core/repositories/MapRepo.ts';
import { AppColors } from '#core/theme/AppColors.ts';
import type { MapMarker } from '#core/widgets/map/mapTypes.ts';
import { cityMarkerBitmap } from '#core/widgets/map/markerPictures.ts';
import { GeoPoint } from '#wire/values.ts';
import type { HomeCamera } from './HomeCamera.ts';

/** Between them lies the country. */
const southWest = new GeoPoint(16.3, 34.5);
const northEast = new GeoPoint(32.2, 55.7);

export const isInCountry = ({ latitude, longitude }: GeoPoint) =>
  latitude > southWest.latitude &&
  latitude < northEast.latitude &&
  longitude > southWest.longitude &&
  longitude < northEast.longitude;

/** The whole country with its regions in place of campaigns, and whether the map shows the ground from above. */
export class RegionsView {
  isRegionsView = false;
  /** Off while the view opens. */
  regionsButtonEnabled = true;
  regions: Region[] = [];
  isHybridMap = false;
  readonly #camera: HomeCamera;
  readonly #endSearch: () => void;

  constructor(camera: HomeCamera, endSearch: () => void) {
    this.#camera = camera;
    this.#endSearch = endSearch;
    makeAutoObservable(this, { regions: observableRef }, { autoBind: true });
  }

  get regionMarkers(): MapMarker[] {
    return this.regions.flatMap((region) => regionMarker(region, () => this.showRegion(region)) ?? []);
  }

  /** Shows the regions and flies up to where all of them can be seen. */
  async enter(): Promise<void> {
    this.isRegionsView = true;
    this.regionsButtonEnabled = false;
    void this.loadRegions();
    await this.#camera.showPlaces([southWest, northEast], { sides: 0 });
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
    this.#endSearch();
    if (center) void this.#camera.flyTo({ target: center, zoom: 10 });
  }

  private async loadRegions(): Promise<void> {
    const regions = await MapRepo.instance.getRegions();
    runInAction(() => {
      this.regions = regions;
    });
  }
}

/** Its name, a word on each line, but an English article with its noun. None for a region without a place. */
export function regionMarker(region: Region, onTap: () => void): MapMarker | undefined {
  const { regionId, nameAr = '', nameEn, center, fakeCenter = center } = region;
  if (!fakeCenter) return undefined;
  const lines = ((!isArabic() && nameEn) || nameAr).split(/(?<!^Al) /);
  return {
    id: `marker_${regionId}`,
    position: fakeCenter,
    picture: cityMarkerBitmap(AppColors.title, lines.length > 1 ? 1.2 : 0.9, lines.join('\n'), AppColors.surface),
    onTap,
  };
}
