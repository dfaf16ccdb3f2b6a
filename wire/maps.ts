// Requests and answers of the maps service. External maps services use the same format, so they can replace this one.

export type MapStyle = 'plain' | 'satellite';
export type MapLanguage = 'ar' | 'en';

export type AddressComponent = { long_name: string; short_name: string; types: string[] };

type LatLng = { lat: number; lng: number };

export type FoundAddress = {
  /** The full address line. */
  formatted_address: string;
  address_components: AddressComponent[];
  /** Kind of place: "locality" (a town), "sublocality" (a district) or "point_of_interest" (a landmark). */
  types: string[];
  /** Whether the place is only a guess, because the search text may mean something else. */
  partial_match?: boolean;
  geometry: {
    location: LatLng;
    /** Area to display so that the whole city or district is visible. */
    viewport?: { southwest: LatLng; northeast: LatLng };
  };
};

export type AddressAnswer = { status: 'OK' | 'ZERO_RESULTS'; results: FoundAddress[] };
export type SuggestionAnswer = { status: 'OK' | 'ZERO_RESULTS'; predictions: { description: string }[] };
