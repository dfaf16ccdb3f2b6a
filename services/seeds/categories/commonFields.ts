// Fields that the forms of several categories share.

import type { StoredMap } from '#wire/values.ts';
import {
  choice,
  counter,
  dropdown,
  filter,
  fromMap,
  media,
  number,
  paragraph,
  phone,
  range,
  required,
  type Texts,
  text,
  toggle,
} from './fields.ts';

export const pictures = media(
  'media',
  ['صور العقار', 'Photos of the property'],
  ['ابدأ بالصورة التي تريد أن يراها الناس أولًا', 'Start with the photo you want people to see first'],
  { can_upload_video: true },
);

export const address = fromMap('Map_address', 'address', ['العنوان', 'Address']);

export const prices = (price: Texts, more: StoredMap = range(100)) => [
  number('price', price, 10, { ...required, ...more }),
  number('area', ['المساحة', 'Area'], 7, { ...required, ...range(100) }),
];

/**
 * Price per square metre, which the app calculates from the price and the area. All three fields must be on the same
 * page. Only forms for property for sale have this field, because the value would be meaningless for a nightly price.
 */
export const metrePrice = number('district_price', ['سعر المتر', 'Price per m²'], 10);

/** Creates a field for the rental period, which is stored as its English text. */
export const rentTypes = (...items: Texts[]) =>
  dropdown('rent_type', ['مدة الإيجار', 'Rental period'], items, { ...required, ...filter(10) });

export const bathrooms = counter('bathrooms', ['دورات المياه', 'Bathrooms'], 8, filter(30));

export const contact = [
  paragraph('description', ['وصف العقار', 'Description'], {
    ...required,
    hint: {
      ar: 'ما الذي يميّزه؟ وما الذي ينبغي أن يعرفه الزائر قبل أن يأتي؟',
      en: 'What makes it special? What should people know before they visit?',
    },
  }),
  text('publisherName', ['اسم المعلن', 'Advertiser'], required),
  phone('phone_number', ['رقم الجوال', 'Phone number'], required),
  text('licence_id', ['رقم الترخيص أو السجل التجاري', 'Licence or registration number'], {
    ...required,
    textfield_data_length: 20,
  }),
  choice(
    'campaign_ownership',
    ['علاقة المعلن بالعقار', "Advertiser's role"],
    [
      ['مالك', 'Owner'],
      ['مفوض', 'Authorized'],
    ],
    { ...required, ...filter(110) },
  ),
  toggle('terms_condition', ['الشروط والأحكام', 'Terms and conditions'], {
    ...required,
    is_hidden_in_details: true,
    can_edit_attribute: false,
  }),
];
