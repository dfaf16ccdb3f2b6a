import { makeAutoObservable } from 'mobx';
import type { Campaign } from '#core/models/Campaign.ts';
import type { PickedPlace } from '#core/screens/location/PlacePickerProvider.ts';
import type { GeoPoint } from '#wire/values.ts';

export class NewCampaignLocationScreenProvider {
  /** How often the user has changed the location in later steps. Each change reloads the map at the new location. */
  laterChanges = 0;
  #lastLocation: GeoPoint | undefined;
  readonly #campaign: Campaign;

  constructor(campaign: Campaign) {
    this.#campaign = campaign;
    this.#lastLocation = campaign.locationPoint;
    makeAutoObservable(this, {}, { autoBind: true });
  }

  reload(): void {
    const { locationPoint } = this.#campaign;
    if (locationPoint !== this.#lastLocation) this.laterChanges++;
    this.#lastLocation = locationPoint;
  }

  /**
   * Writes a new location and its place names to the advertisement. Names that are unknown for the new location are
   * cleared.
   */
  write({ location, address, names }: PickedPlace): void {
    const campaign = this.#campaign;
    campaign.currentPage = 1;
    if (location === campaign.locationPoint) return;
    this.#lastLocation = location;
    campaign.locationName = address;
    campaign.locationPoint = location;
    campaign.searchData = {
      ...campaign.searchData,
      district_ar: names.districtAr ?? null,
      district_en: names.districtEn ?? null,
      region_ar: names.regionAr ?? null,
      region_en: names.regionEn ?? null,
      city_ar: names.cityAr ?? null,
      city_en: names.cityEn ?? null,
      country_ar: names.countryAr ?? null,
      country_en: names.countryEn ?? null,
    };
  }
}
