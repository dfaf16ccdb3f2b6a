// What the form of a service asks for. All of it must be filled in.

import type { TextKey } from '#core/localization/texts/keys.ts';
import { photographyCode, valuationCode } from '#core/repositories/ServicesRepo.ts';

export interface DetailsInput {
  /** The field of the order that it is written to. */
  name:
    | 'userPhone'
    | 'city'
    | 'locationName'
    | 'name'
    | 'area'
    | 'photographyType'
    | 'priceFrom'
    | 'priceTo'
    | 'realtyType'
    | 'buildingAge'
    | 'flatConstruction'
    | 'titleDeed'
    | 'floorsNum'
    | 'numberOfUnitsController'
    | 'typeOfBuilding'
    | 'applicantRelationship'
    | 'description';
  label: TextKey;
  /** The label, unless told otherwise. */
  placeholder?: TextKey;
  /** A line, unless told otherwise. */
  kind?: 'phone' | 'area' | 'number' | 'price' | 'lines';
}

const first: DetailsInput[] = [
  {
    name: 'userPhone',
    label: 'new_service_order_details_phone',
    placeholder: 'new_service_order_details_phone_field',
    kind: 'phone',
  },
  { name: 'city', label: 'new_service_order_details_city', placeholder: 'new_service_order_details_city_field' },
  {
    name: 'locationName',
    label: 'new_service_order_details_location',
    placeholder: 'new_service_order_details_location_field',
  },
  { name: 'name', label: 'name' },
  { name: 'area', label: 'new_service_order_details_area', placeholder: 'type_here_area', kind: 'area' },
];

const flatConstruction: DetailsInput = { name: 'flatConstruction', label: 'flatConstruction', kind: 'lines' };

const ofCode: Record<string, DetailsInput[]> = {
  [photographyCode]: [{ name: 'photographyType', label: 'photographyType', kind: 'lines' }],
  // The search for a property.
  59: [
    { name: 'priceFrom', label: 'priceFrom', kind: 'price' },
    { name: 'priceTo', label: 'priceTo', kind: 'price' },
    { name: 'realtyType', label: 'realtyType', kind: 'lines' },
    { name: 'buildingAge', label: 'building_age', kind: 'number' },
  ],
  // Interior design, and renovation.
  14: [flatConstruction],
  8: [flatConstruction],
  // The division into units.
  70: [
    { name: 'titleDeed', label: 'TitleDeedNo', kind: 'lines' },
    { name: 'floorsNum', label: 'floorsNum', kind: 'number' },
    { name: 'numberOfUnitsController', label: 'numberofunits', kind: 'number' },
  ],
  [valuationCode]: [
    { name: 'typeOfBuilding', label: 'buildingtype', placeholder: 'buildingtypeText', kind: 'lines' },
    { name: 'applicantRelationship', label: 'ApplicantRelationship', kind: 'lines' },
    { name: 'realtyType', label: 'realtyType', placeholder: 'realtyTypeText', kind: 'lines' },
  ],
};

const last: DetailsInput = {
  name: 'description',
  label: 'new_service_order_details_description',
  placeholder: 'new_service_order_details_description_field',
  kind: 'lines',
};

/** A service whose code is unknown is asked for what all are. */
export const inputsFor = (code = ''): DetailsInput[] => [...first, ...(ofCode[code] ?? []), last];

/** What only some services are asked for. */
export const specialInputs = new Set(Object.values(ofCode).flatMap((inputs) => inputs.map(({ name }) => name)));
