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
  /** What lies under the pin. */
  selectedLocation: GeoPoint;
  /** Of that place. Absent while it is not known, and where there is none. */
  address: string | undefined;
  isLoading = false;
  /** How far the map is turned. */
  bearing = 0;
  readonly own: OwnPosition;
  #stopWaiting = () => {};
  #isLeft = false;

  constructor(
    readonly initialLocation: GeoPoint,
    isInFront = (): boolean => true,
  ) {
    this.own = new OwnPosition(isInFront);
    this.selectedLocation = initialLocation;
    makeAutoObservable(
      this,
      { mapController: false, initialLocation: false, selectedLocation: observableRef, own: false },
      { autoBind: true },
    );
  }

  start(): void {
    void this.onCameraIdle();
    this.own.start();
    void LocationService.instance.initIfAllowed();
  }

  dispose(): void {
    this.own.dispose();
    this.#stopWaiting();
    this.#isLeft = true;
  }

  onCameraMove({ target, bearing = 0 }: MapCamera): void {
    this.bearing = bearing;
    const { latitude, longitude } = this.selectedLocation;
    if (target.latitude === latitude && target.longitude === longitude) return;
    this.selectedLocation = target;
    this.address = undefined;
    this.isLoading = false;
  }

  /** Looks for the address of the place where the map has come to rest; without an answer again once there is a network. */
  async onCameraIdle(): Promise<void> {
    if (this.address !== undefined || this.isLoading) return;
    const place = this.selectedLocation;
    this.isLoading = true;
    const found = await addressesAt(place, language.code).catch(() => undefined);
    runInAction(() => {
      if (place !== this.selectedLocation || this.#isLeft) return;
      this.address = found && addressLine(found);
      this.isLoading = false;
      if (found) return;
      // An error, too, is no answer.
      network.noteLoss();
      this.#stopWaiting = network.onReturn(this.onCameraIdle);
    });
  }

  async turnNorth(): Promise<void> {
    const { target, zoom } = await this.mapController.camera();
    await this.mapController.moveTo({ target, zoom });
  }

  async goToOwnPosition(): Promise<void> {
    const place = this.selectedLocation;
    const position = await this.own.find(() => place === this.selectedLocation);
    if (!position || place !== this.selectedLocation) return;
    this.own.move(position);
    await this.mapController.moveTo({ target: position, zoom: 15 });
  }
}
