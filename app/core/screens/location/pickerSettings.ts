import type { TextKey } from '../../localization/texts/keys.ts';

export interface PickerSettings {
  title: TextKey;
  button: TextKey;
  /** Initial zoom level of the map if it opens without a place. The whole country is visible then. */
  countryZoom: number;
  /** Minimum zoom level at which a place can be picked. By default, single buildings must be visible. */
  minPickZoom?: number;
  /**
   * If the picker opens with a place, the map starts at this zoom level and then zooms in on the place. By default, it
   * starts with the whole country.
   */
  placeZoom?: number;
  /** Whether regions are shown with their borders. */
  hasOutlines?: boolean;
  /** Zoom level for a region that the user has tapped. */
  regionZoom: number;
}

/** Settings of the place picker for each purpose. */
export const pickerSettings = {
  property: {
    title: 'building_location',
    button: 'select_building_location',
    countryZoom: 5.5,
    placeZoom: 15,
    regionZoom: 10,
  },
  serviceOrder: {
    title: 'new_service_order_location_title',
    button: 'new_service_order_location_button',
    countryZoom: 4.7,
    regionZoom: 10,
  },
  propertySearch: {
    title: 'property_search_place',
    button: 'confirm',
    countryZoom: 4.7,
    // A property search only needs a district, not a building.
    minPickZoom: 11,
    regionZoom: 11,
  },
  cooperationOrder: {
    title: 'new_service_order_location_title',
    button: 'new_service_order_location_button',
    countryZoom: 4.7,
    hasOutlines: true,
    regionZoom: 8,
  },
  sponsoredAd: {
    title: 'ads_with_us_location_title',
    button: 'ads_with_us_location_button',
    countryZoom: 4.7,
    hasOutlines: true,
    regionZoom: 10,
  },
} satisfies Record<string, PickerSettings>;
