import { afterEach, describe, expect, test, vi } from 'vitest';
import { GeoPoint, type StoredMap, Timestamp } from '#wire/values.ts';
import { language } from '../localization/language.ts';
import { Attributes } from './Attributes.ts';
import { Campaign } from './Campaign.ts';
import { Name } from './Name.ts';

const read = (map: StoredMap) => Campaign.fromMap({ area: 300, ...map });

afterEach(() => vi.restoreAllMocks());

describe('Campaign', () => {
  test('reads dates and points from the plain maps of search hits', () => {
    const hit = read({
      date_time: { _seconds: 5, _nanoseconds: 7 },
      rent_daily_values: [{ _seconds: 9, _nanoseconds: 0 }],
      location_point: { _latitude: '24.7', _longitude: 46.6 },
    });
    expect(hit).toMatchObject({
      dateTime: new Timestamp(5, 7),
      rentDailyValues: [new Timestamp(9)],
      locationPoint: new GeoPoint(24.7, 46.6),
    });
  });

  test.each<[string, StoredMap, object]>([
    ['numbers that are stored as texts', { area: '120', price: '1500' }, { area: 120, price: 1500 }],
    ['a text that is stored as a number', { campaign_number: 12 }, { campaignNumber: '12' }],
    ['a price that is not a number', { price: 'abc' }, { price: undefined }],
    [
      'types that start with a capital letter',
      { rent_type: 'Monthly', campaign_type: 'Special' },
      { rentType: 'monthly' },
    ],
    [
      'a single mobile network as a list',
      { more_details: { coverage: 'stc' } },
      { moreDetails: { coverage: ['stc'] } },
    ],
    ['missing details of the building', { more_details: {} }, { moreDetails: { new_building: false } }],
    [
      'an almost empty document',
      {},
      {
        campaignNumber: undefined,
        campaignType: undefined,
        verifiedBuildingInstrumentNumber: undefined,
        isCommitPaid: undefined,
        isActive: false,
        seenCount: 0,
        imagesURLs: [],
        thumbnailURL: '',
      },
    ],
  ])('reads %s', (_, map, expected) => {
    expect(read(map)).toMatchObject(expected);
  });

  test.each<StoredMap>([
    { area: null },
    { area: 120.5 },
    { area: 'large' },
    { images_urls: [1] },
    { is_active: 'yes' },
  ])('throws when reading %j', (map) => expect(() => read(map)).toThrow(`"${Object.keys(map)[0]}"`));

  test('writes every key of a newly constructed record', () => {
    const map = new Campaign({ advertiserUID: 'u1' }).toMap();
    const written = Object.values(Campaign.fields).filter(({ isWritten }) => isWritten);
    expect(Object.keys(map)).toEqual(written.map(({ key }) => key));
    expect(Object.fromEntries(Object.entries(map).filter(([, value]) => value !== null))).toEqual({
      pemimunADMessageEN: '',
      pemimunADMessageAR: '',
      isQeshOffer: false,
      advertiser_uid: 'u1',
      is_paid: false,
      published_from_qesh: false,
      is_new: false,
      pages: [],
      need_update: false,
      status: '',
      commission: [],
    });
  });

  test('copies its form deeply and reports changed answers as changes', () => {
    const page = { page_number: 1, attributes: [new Attributes({ parameterKey: 'price' }).toMap()] };
    const campaign = read({ pages: [page], more_details: { bedrooms: 2 }, districtPrice: 900 });
    const copy = campaign.copy();
    expect(copy).toMatchObject({ districtPrice: 900 });
    expect(copy.changes()).toEqual({});
    copy.pages[0]?.attributes[0]?.values.push(Name.ofText('1500'));
    Object.assign(copy.moreDetails ?? {}, { bedrooms: 3 });
    expect(Object.keys(copy.changes())).toEqual(['more_details', 'pages']);
    expect(campaign.changes()).toEqual({});
  });

  test('shows the place name in the app language if it is known', async () => {
    const search_data = { district_ar: 'الدرعية', district_en: 'Diriyah', city_ar: 'الدرعية', city_en: 'Diriyah' };
    const khobar = { district_ar: null, city_ar: 'الخبر', city_en: 'Khobar' };
    const stored: StoredMap[] = [
      { location_name: 'شارع 12، الدرعية', search_data },
      { location_name: 'Street 12, Diriyah', search_data },
      { location_name: 'شارع 12', search_data: khobar },
      { location_name: 'شارع 12' },
      { search_data },
    ];
    const places = stored.map(read);
    const shown = () => places.map(({ placeName }) => placeName);
    expect(shown()).toEqual(['شارع 12، الدرعية', 'الدرعية', 'شارع 12', 'شارع 12', 'الدرعية']);
    await language.change('en_US');
    expect(shown()).toEqual(['Diriyah', 'Street 12, Diriyah', 'Khobar', 'شارع 12', 'Diriyah']);
    await language.change('ar_SA');
  });

  test('keeps its other fields when the form cannot be read', () => {
    const warning = vi.spyOn(console, 'warn').mockImplementation(() => {});
    const campaign = read({ id: 'c1', price: 5, pages: [{ page_number: 'first' }] });
    expect(campaign).toMatchObject({ price: 5, pages: [] });
    expect(warning).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('c1'), expect.any(Error));
    expect(campaign.changes()).toEqual({});
  });
});
