// What the app asks of the maps service, and its answers in the form that hosted maps services have.

export type MapLook = 'plain' | 'satellite';
export type MapLanguage = 'ar' | 'en';

export type AddressComponent = { long_name: string; short_name: string; types: string[] };

type Place = { lat: number; lng: number };

export type FoundAddress = {
  /** The full address line. */
  formatted_address: string;
  address_components: AddressComponent[];
  /** What was found: a "locality", a "sublocality", or a "point_of_interest" that people look around. */
  types: string[];
  /** Who looked for the text may have meant something else. */
  partial_match?: boolean;
  geometry: {
    location: Place;
    /** What a map shows to show all of a city or district. */
    viewport?: { southwest: Place; northeast: Place };
  };
};

export type AddressAnswer = { status: 'OK' | 'ZERO_RESULTS'; results: FoundAddress[] };
export type SuggestionAnswer = { status: 'OK' | 'ZERO_RESULTS'; predictions: { description: string }[] };
