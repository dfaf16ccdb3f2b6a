// The fields of category forms. Each one is an input for the advertiser, a row in the details of the advertisement and,
// if offered, a filter in the search.

import type { StoredMap } from '#wire/values.ts';

export type Texts = [ar: string, en: string];

export const bilingual = ([ar, en]: Texts) => ({ ar, en });
const emptyText = { ar: null, en: null };

type RowType =
  | 'Text'
  | 'Phone'
  | 'Header'
  | 'Required Text'
  | 'CheckText'
  | 'CheckBox'
  | 'Coverage'
  | 'Select_Images'
  | 'MultiValue'
  | 'More_Option'
  | 'Calender'
  | 'Details_Info';

/** Creates a field of a form. `more` overrides the defaults and has the same keys as the stored field. */
function field(input: string, row: RowType, key: string | null, title: Texts, more: StoredMap): StoredMap {
  return {
    attribue_type: input,
    attribue_type_in_details: row,
    parametar_key: key,
    title: bilingual(title),
    title_in_details: emptyText,
    initial_value: emptyText,
    values: [],
    items: [],
    files_url: [],
    is_required: false,
    is_required_in_details: false,
    is_hidden: false,
    is_hidden_in_details: false,
    is_one_value: true,
    can_edit_attribute: true,
    can_upload_video: false,
    is_child: false,
    related_id: null,
    related_selected_value: null,
    textfield_type: null,
    textfield_type_value: null,
    textfield_line_count: null,
    textfield_data_length: null,
    from_counter: 0,
    max_counter: 20,
    type_in_search: input,
    show_in_search: false,
    arrange_in_search: 100,
    is_required_in_search: true,
    from_to_textfield: false,
    ...more,
  };
}

export const required = { is_required: true };

/** Offers the field as a search filter. The filter with the lowest number comes first. */
export const filter = (place: number, more: StoredMap = {}) => ({
  show_in_search: true,
  arrange_in_search: place,
  ...more,
});
/** Offers the field as a search filter with a lowest and a highest value. */
export const range = (place: number) => filter(place, { from_to_textfield: true });

/**
 * Shows the field only if the main field of the group has this answer (its English text). The field is then required.
 */
export const onlyWhen = (group: string, answer: string) => ({
  ...required,
  is_child: true,
  related_id: group,
  related_selected_value: answer,
});

export const text = (key: string, title: Texts, more: StoredMap = {}) =>
  field('TextField', 'Text', key, title, {
    textfield_type: 'string',
    textfield_line_count: 1,
    textfield_data_length: 60,
    ...more,
  });

export const number = (key: string, title: Texts, digits: number, more: StoredMap = {}) =>
  text(key, title, { textfield_type: 'number', textfield_data_length: digits, ...more });

export const phone = (key: string, title: Texts, more: StoredMap = {}) =>
  field('TextField', 'Phone', key, title, {
    textfield_type: 'phone',
    textfield_line_count: 1,
    textfield_data_length: 13,
    ...more,
  });

export const paragraph = (key: string, title: Texts, more: StoredMap = {}) =>
  field('TextField', 'Required Text', key, title, {
    textfield_type: 'string',
    textfield_line_count: 6,
    textfield_data_length: 600,
    ...more,
  });

export const dropdown = (key: string, title: Texts, items: Texts[], more: StoredMap = {}) =>
  field('Dropdown', 'Text', key, title, { items: items.map(bilingual), ...more });

/** Creates a field for a number from 1 to `highest`. */
export const counter = (key: string, title: Texts, highest: number, more: StoredMap = {}) =>
  field('Counter', 'Text', key, title, {
    initial_value: bilingual(['لا يوجد', 'None']),
    max_counter: highest,
    ...more,
  });

export const choice = (key: string, title: Texts, items: Texts[], more: StoredMap = {}) =>
  field('Multi_Selection', 'Text', key, title, { items: items.map(bilingual), ...more });

export const networks = (more: StoredMap = {}) =>
  field('Multi_Selection', 'Coverage', 'coverage', ['تغطية الشبكات', 'Mobile coverage'], {
    items: [bilingual(['إس تي سي', 'STC']), bilingual(['موبايلي', 'Mobily']), bilingual(['زين', 'Zain'])],
    is_one_value: false,
    ...more,
  });

export const toggle = (key: string, title: Texts, more: StoredMap = {}, row: RowType = 'CheckText') =>
  field('Switch', row, key, title, more);

/** Creates a heading in the details of the advertisement. The form has no input for it. */
export const heading = (title: Texts) => field('', 'Header', null, title, { is_hidden: true });

/** Creates a field for pictures. It is never required, because the app itself asks for pictures if there are none. */
export const media = (key: string, title: Texts, hint: Texts, more: StoredMap = {}) =>
  field('Select_Images', 'Select_Images', key, title, { hint: bilingual(hint), is_one_value: false, ...more });

/** Creates a field that the app fills in from the place that the advertiser has chosen on the map. */
export const fromMap = (input: 'Map_City' | 'Map_address', key: string, title: Texts, more: StoredMap = {}) =>
  field(input, 'Text', key, title, { textfield_type: 'string', textfield_line_count: 2, ...more });

/**
 * Creates a field for a row or search filter that the app provides for all categories. A form can only change the
 * position of the filter.
 */
export const builtInField = (row: RowType, filterInput: string, title: Texts, more: StoredMap = {}) =>
  field('', row, null, title, {
    type_in_search: filterInput,
    is_hidden: true,
    is_hidden_in_details: true,
    ...more,
  });

/** Numbers the pages and their fields. The rows in the details of an advertisement have the same order. */
export function form(...pages: [name: Texts, fields: StoredMap[]][]): StoredMap[] {
  return pages.map(([name, fields], page) => ({
    name: bilingual(name),
    page_number: page + 1,
    attributes: fields.map((one, place) => ({
      ...one,
      arrange_of_item_in_add: place + 1,
      arrange_of_item_in_details: (page + 1) * 100 + place,
    })),
  }));
}
