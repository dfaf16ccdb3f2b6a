import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { location } from '#platform/location.ts';
import { addressesAt } from '#platform/maps.ts';
import type { GeoPoint } from '#wire/values.ts';
import { addressLine } from '../../data/GeoCode.ts';
import { language } from '../../localization/language.ts';
import { LocationRepo } from '../../repositories/LocationRepo.ts';
import { LocationService } from '../../services/LocationService.ts';
import { MapController } from '../../widgets/map/MapController.ts';
import type { MapCamera } from '../../widgets/map/mapTypes.ts';

export class SelectLocationFromMapProvider {
  readonly mapController = new MapController();
  /** What lies under the pin. */
  selectedLocation: GeoPoint;
  /** Of that place. Absent while it is not known, and where there is none. */
  address: string | undefined;
  isLoading = false;
  /** How far the map is turned. */
  bearing = 0;
  /** Where the person is, if they let the app know. */
  ownPosition: GeoPoint | undefined;

  constructor(readonly initialLocation: GeoPoint) {
    this.selectedLocation = initialLocation;
    makeAutoObservable(
      this,
      { mapController: false, initialLocation: false, selectedLocation: observableRef, ownPosition: observableRef },
      { autoBind: true },
    );
  }

  async start(): Promise<void> {
    void this.onCameraIdle();
    if ((await location.permission()) === 'granted')
      this.showOwnPosition(await LocationRepo.instance.getLocation().catch(() => undefined));
  }

  onCameraMove({ target, bearing = 0 }: MapCamera): void {
    this.bearing = bearing;
    const { latitude, longitude } = this.selectedLocation;
    if (target.latitude === latitude && target.longitude === longitude) return;
    this.selectedLocation = target;
    this.address = undefined;
    this.isLoading = false;
  }

  /** Looks for the address of the place where the map has come to rest. */
  async onCameraIdle(): Promise<void> {
    if (this.address !== undefined || this.isLoading) return;
    const place = this.selectedLocation;
    this.isLoading = true;
    const address = await addressOf(place);
    runInAction(() => {
      if (place !== this.selectedLocation) return;
      this.address = address;
      this.isLoading = false;
    });
  }

  async turnNorth(): Promise<void> {
    const { target, zoom } = await this.mapController.camera();
    await this.mapController.moveTo({ target, zoom });
  }

  async goToOwnPosition(): Promise<void> {
    const position = await LocationService.instance.askForPosition();
    this.showOwnPosition(position);
    if (position) await this.mapController.moveTo({ target: position, zoom: 15 });
  }

  private showOwnPosition(position: GeoPoint | undefined): void {
    this.ownPosition = position;
  }
}

async function addressOf(place: GeoPoint): Promise<string | undefined> {
  return addressLine(await addressesAt(place, language.code).catch(() => []));
}
