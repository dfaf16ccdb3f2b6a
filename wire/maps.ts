// What the app asks of the maps service, and its answers in the form that hosted maps services have.

export const mapLooks = ['plain', 'satellite'] as const;
export type MapLook = (typeof mapLooks)[number];

export const mapLanguages = ['ar', 'en'] as const;
export type MapLanguage = (typeof mapLanguages)[number];

export type AddressComponent = { long_name: string; short_name: string; types: string[] };

export type FoundAddress = {
  /** The full address line. */
  formatted_address: string;
  address_components: AddressComponent[];
  geometry: { location: { lat: number; lng: number } };
};

export type AddressAnswer = { status: 'OK' | 'ZERO_RESULTS'; results: FoundAddress[] };
export type SuggestionAnswer = { status: 'OK' | 'ZERO_RESULTS'; predictions: { description: string }[] };
