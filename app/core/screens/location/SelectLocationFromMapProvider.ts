import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { addressesAt } from '#platform/maps.ts';
import { network } from '#platform/network.ts';
import type { GeoPoint } from '#wire/values.ts';
import { addressLine } from '../../data/GeoCode.ts';
import { language } from '../../localization/language.ts';
import { LocationService } from '../../services/LocationService.ts';
import { OwnPosition } from '../../services/OwnPosition.ts';
import { MapController } from '../../widgets/map/MapController.ts';
import type { MapCamera } from '../../widgets/map/mapTypes.ts';

export class SelectLocationFromMapProvider {
  readonly mapController = new MapController();
  /** The place under the pin. */
  selectedLocation: GeoPoint;
  /** Address of the selected place. Undefined while it is loading, and if the place has no address. */
  address: string | undefined;
  isLoading = false;
  /** Rotation of the map in degrees. */
  bearing = 0;
  readonly userPosition: OwnPosition;
  #stopWaiting = () => {};
  #isDisposed = false;

  constructor(
    readonly initialLocation: GeoPoint,
    isInFront = (): boolean => true,
  ) {
    this.userPosition = new OwnPosition(isInFront);
    this.selectedLocation = initialLocation;
    makeAutoObservable(
      this,
      { mapController: false, initialLocation: false, selectedLocation: observableRef, userPosition: false },
      { autoBind: true },
    );
  }

  start(): void {
    void this.onCameraIdle();
    this.userPosition.start();
    void LocationService.instance.initIfAllowed();
  }

  dispose(): void {
    this.userPosition.dispose();
    this.#stopWaiting();
    this.#isDisposed = true;
  }

  onCameraMove({ target, bearing = 0 }: MapCamera): void {
    this.bearing = bearing;
    const { latitude, longitude } = this.selectedLocation;
    if (target.latitude === latitude && target.longitude === longitude) return;
    this.selectedLocation = target;
    this.address = undefined;
    this.isLoading = false;
  }

  /** Loads the address of the selected place. After a failure, tries again when the network is back. */
  async onCameraIdle(): Promise<void> {
    if (this.address !== undefined || this.isLoading) return;
    const place = this.selectedLocation;
    this.isLoading = true;
    const addresses = await addressesAt(place, language.code).catch(() => undefined);
    runInAction(() => {
      if (place !== this.selectedLocation || this.#isDisposed) return;
      this.address = addresses && addressLine(addresses);
      this.isLoading = false;
      if (addresses) return;
      // `onReachableAgain` only works after `reportUnreachable`, so report every failure as a lost connection.
      network.reportUnreachable();
      this.#stopWaiting = network.onReachableAgain(this.onCameraIdle);
    });
  }

  async turnNorth(): Promise<void> {
    const { target, zoom } = await this.mapController.camera();
    await this.mapController.moveTo({ target, zoom });
  }

  async goToOwnPosition(): Promise<void> {
    const place = this.selectedLocation;
    const position = await this.userPosition.find(() => place === this.selectedLocation);
    if (!position || place !== this.selectedLocation) return;
    this.userPosition.setPoint(position);
    await this.mapController.moveTo({ target: position, zoom: 15 });
  }
}
