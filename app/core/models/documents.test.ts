/*
 * Checks that users, campaigns, orders, conversations and related records survive being read from
 * a stored map and written back, and what happens when values are missing or malformed. A table of
 * filled-in documents goes through expectRoundTrip, with the user fixtures shared between the
 * plain and the provider user. The tests after it use small inputs to separate fields that fall
 * back to a value from fields that throw. TempUser is tested on its own at the end, because it is
 * kept as a JSON string and must give undefined, not an error, for input it cannot read.
 */
import { describe, expect, test } from 'vitest';
import { expectRoundTrip, type RoundTripCase } from '#testing/expectRoundTrip.ts';
import { GeoPoint, type StoredMap, Timestamp } from '#wire/values.ts';
import { AppNotification } from './AppNotification.ts';
import { AppProviderUser } from './AppProviderUser.ts';
import { AppUser } from './AppUser.ts';
import { Block } from './Block.ts';
import { Campaign } from './Campaign.ts';
import { Conversation } from './Conversation.ts';
import { defaultProfilePicture } from './defaultPictures.ts';
import { RatingUser } from './RatingUser.ts';
import { ServiceOrder } from './ServiceOrder.ts';
import { SuggestedProvider } from './SuggestedProvider.ts';
import { TempUser } from './TempUser.ts';
import { Ticket } from './Ticket.ts';

/**
 * The 5,000 nanoseconds are less than a millisecond, so they are lost if a model converts the time
 * through milliseconds.
 */
const time = new Timestamp(1_700_000_000, 5_000);
/**
 * 900 seconds after time. Documents with several dates use both moments, so mixing up date_time
 * and last_edit_date_time in Campaign, for example, changes the result.
 */
const later = new Timestamp(1_700_000_900);
const place = new GeoPoint(24.71, 46.67);

/**
 * Used as it stands for AppUser and spread into the AppProviderUser document, so a provider must
 * carry the user fields as well. UserID '17' and uid 'u1' are separate fields, and their different
 * values show if one is read in place of the other.
 */
const userDocument: StoredMap = {
  qesh_offers: true,
  nafazUserId: '1010101010',
  provider_account_status: 'waiting',
  UserID: '17',
  uid: 'u1',
  full_name: 'Sara',
  user_image: 'https://files.example/sara',
  phone_number: '+966500000001',
  email: 'sara@mail.example',
  brief: 'Sells villas',
  is_verified: true,
  profile_type: 'intermediary',
  account_status: 'completed',
  orders: ['o1'],
  ads: ['c1', 'c2'],
  notifications_seen: { n1: true },
  is_provider: true,
  is_blocked: true,
  last_seen: time,
  user_app_language: 'en',
  favourite_listings: ['c3'],
  following_advertisers: ['u2'],
  seen_listings: ['c4', 'c5'],
  mute_user_notification_sound: true,
  verification_in_progress: true,
  user_visits_count: 12,
  is_app_rated_by_user: true,
  device_id: 'd1',
  nationality: { name: 'Saudi Arabia', code: 'SA', dial_code: '+966', flagUri: 'flags/sa.png' },
  licence_id: '7100',
};

/**
 * Ratings and counters passed as alsoRead for both kinds of user. They are kept out of
 * userDocument because that map has to come back exactly as it went in.
 */
const userCounts: StoredMap = {
  avg_rating_as_user: 4,
  rating_as_advertiser: 3.5,
  rating_as_advertiser_count: 2,
  unseen_messages_count: 6,
  user_notifications_count: 7,
  orders_count: 1,
};

/**
 * Some values guard details that a careless conversion would lose. In more_details, leasing is
 * null and must remain a present key, next to a list, a number and a boolean. The client_rating
 * '4.0' is text and would turn into '4' if it went through a number. Keys and values such as
 * buildngType, reviwerName and 'weakly' are spelled as stored, so correcting them here would test
 * something else.
 */
const cases: RoundTripCase[] = [
  {
    kind: Campaign,
    document: {
      pemimunADMessageEN: 'Best offer',
      pemimunADMessageAR: 'أفضل عرض',
      isQeshOffer: true,
      plannedNum: '2041',
      publisherName: 'Sara',
      code_matching: true,
      is_restrictions: false,
      leasing: 'yearly',
      floor_no: 'ground',
      licenceId: '7100',
      id: 'c1',
      campaign_number: 'RL0012',
      category_code: 'cat_3',
      campaign_type: 'special',
      location_name: 'King Fahd Road',
      location_point: place,
      qr_code: 'https://app.example/?campaignId=c1',
      qr_image: 'iVBORw0K',
      rent_type: 'weakly',
      campaign_ownership: 'intermediary',
      campaign_relationShip: 'married',
      date_time: time,
      more_details: { coverage: ['stc', 'zain'], bedrooms: 3, new_building: true, leasing: null },
      images_urls: ['https://files.example/1', 'https://files.example/2'],
      video_urls: ['https://files.example/3'],
      thumbnail_url: 'https://files.example/4',
      has_thumbnail: true,
      is_default_image: true,
      last_edit_date_time: later,
      advertiser_uid: 'u1',
      phone_number: '+966500000001',
      search_data: { category_ar: 'أرض', category_en: 'Land' },
      area: 450,
      campaign_status: 'blocked',
      description: 'On two streets',
      info: 'Close to a school',
      rights: 'None',
      price: 500_000.5,
      districtPrice: 900,
      is_active: true,
      is_paid: true,
      verified_building_instrument_number: '3101',
      verified_building_instrument_image_url: 'https://files.example/5',
      verified_building_identity_type: 'commercial_record',
      verified_building_identity_number: '1010101010',
      verified_building_is_confirmed: true,
      published_from_qesh: true,
      is_new: true,
      rent_daily_values: [time, later],
      pages: [{ name: { ar: 'السعر', en: 'Price' }, page_number: 1, attributes: [] }],
      need_update: true,
      status: 'pending',
      commission: [{ key: 'sales', type: 'percentage', value: '2.5' }],
    },
    alsoRead: { seen_count: 40, is_pending: true },
  },
  {
    kind: ServiceOrder,
    document: {
      id: 'o1',
      order_number: 'RO0012',
      order_status: 'started',
      order_status_number: 3,
      order_type: 'notarization',
      service_code: '1000',
      city: 'Riyadh',
      location_name: 'King Fahd Road',
      location_point: place,
      area: 200,
      description: 'Pictures of a villa',
      priceFrom: '100',
      priceTo: '300',
      buildingAge: '4',
      titleDeed: '3101',
      name: 'Sara',
      applicantRelationship: 'owner',
      typeOfBuilding: 'villa',
      flatConstruction: 'concrete',
      photographyType: 'inside',
      floorsNum: '2',
      numberOfUnitsController: '1',
      buildngType: 'home',
      realtyType: 'private',
      date_time: time,
      finished_time: later,
      cancel_date: later,
      provider_uid: 'u2',
      is_local: true,
      contract_type: 'commercial',
      user_full_name: 'Sara',
      images_urls: ['https://files.example/1'],
      video_urls: ['https://files.example/2'],
      user_uid: 'u1',
      user_phone: '+966500000001',
      lessor_type: 'agent',
      lessor_gov_id: '1010101010',
      lessor_phone: '+966500000002',
      lessor_birth_date: '1405/02/11',
      building_number: '4411',
      building_zip_code: '12211',
      building_extra_number: '7722',
      contract_start_date: later,
      rent_type: 'biannual',
      rent_price: 5000,
      daily_fine_price: 50.5,
      collateral_price: 1000,
      water_price_type: 'fixed',
      water_price: 20,
      electricity_price_type: 'meter_reading',
      electricity_price: 30,
      offer_price: 150,
      funding_service: 'shl',
      salary_net: 9000,
      salary_total: 12_000,
      building_price: 700_000,
      financial_obligations: 800,
      user_age: 33,
      work_type: 'civil',
      funding_type: 'apartment',
      nationality_type: 'other',
      first_building: true,
      supported_from_ministry: false,
      user_gov_id: '1010101010',
      partner_salary: 4000,
      available_price: 60_000,
      is_offered: true,
      reason_cancel: 'Found another',
      client_rating: '4.0',
      provider_rating: '3.5',
      is_cash: false,
      is_paid: true,
      campaign_id: 'c1',
      hide_order_from_user: true,
      price_type_value: 2.5,
      price_type: 'percentage',
    },
    alsoRead: {
      user_rating: '4.0',
      invoice_url: 'https://files.example/invoice',
      is_pending: true,
      is_commission_pending: true,
    },
  },
  {
    kind: SuggestedProvider,
    document: {
      uid: 'u2',
      price: 150,
      offer_status: 'cancelledByProvider',
      name: 'Photo House',
      reason_cancel: 'Too far',
    },
  },
  { kind: AppUser, document: userDocument, alsoRead: userCounts },
  {
    kind: AppProviderUser,
    document: {
      ...userDocument,
      personal_profile: 'Ten years of pictures',
      waiting_services: ['1'],
      active_services: ['2', '3'],
      inactive_services: ['4'],
      previous_work: ['https://files.example/work'],
      provider_image: 'https://files.example/studio',
      status: 'rejected',
      is_investor: true,
      provider_location: place,
      provider_experiences: ['Villas'],
      mute_provider_notification_sound: true,
      verification_provider_in_progress: true,
      is_provider_verified: true,
      last_location_update_time: time,
      updated_from_vorlen: true,
    },
    alsoRead: { ...userCounts, avg_rating_as_provider: 4.5 },
  },
  {
    kind: RatingUser,
    document: {
      id: 'r1',
      reviewer_id: 'u1',
      reviewee_id: 'u2',
      rating: 4.5,
      comment: 'On time',
      date_time: time,
      doc_ref: 'r1',
      reviwerName: 'Sara',
      requestAdId: 'RO0012',
      isHidden: true,
    },
  },
  {
    kind: AppNotification,
    document: {
      title: 'New offer',
      body: 'Photo House sent an offer',
      image: 'https://files.example/studio',
      seen: true,
      timestamp: time,
      actions: [{ name: 'Open', primary: true, url: 'https://app.example' }],
      action: '/nearest_offer_screen?id=o1',
    },
  },
  {
    kind: Ticket,
    document: {
      ticket_category: 'Payment',
      ticket_type: 'Refund',
      ticket_category_id: 'k1',
      ticket_type_id: 'k2',
      date_time: time,
      id: 't1',
      conversation_ref: '/conversations/x',
      message: 'Paid twice',
      ticket_number: '31',
    },
  },
  {
    kind: Conversation,
    document: {
      is_end: true,
      sender_name: 'Vorlen',
      sender_image: 'logo.png',
      last_message: null,
      unread_message: 1,
      members_ids: ['u2', 'u1'],
      members: [
        {
          name: 'Photo House',
          last_seen: time,
          uid: 'u2',
          image: 'https://files.example/studio',
          unseen_messages_count: 3,
          phone_number: '+966500000002',
        },
      ],
      is_active: true,
      uid: 'u1-u2-o1',
      order_id: 'o1',
      campaign_id: 'c1',
      ticket_id: 't1',
      order_number: 'RO0012',
      campaign_number: 'RL0012',
      ticket_number: '31',
      is_kpf_support: true,
      hide_conversation_from_user: true,
      hide_conversation_from_provider: false,
      hidden_for: ['u1'],
    },
  },
  {
    kind: Block,
    document: { block_id: 'u1-u2', blocker_id: 'u1', user1_uid: 'u1', user2_uid: 'u2', block_time: time },
  },
];

// The whole case object is handed to expectRoundTrip, including alsoRead where an entry has it.
test.each(cases)('a stored $kind.name is read and written back without changes', expectRoundTrip);

describe('missing and invalid values', () => {
  test('RatingUser', () => {
    // A rating made in code has no id yet, so id and doc_ref are written as null, and so is the
    // unset isHidden.
    const given = new RatingUser({ reviewerId: 'u1', revieweeId: 'u2', rating: 4 }).toMap();
    expect(given).toMatchObject({ id: null, doc_ref: null, isHidden: null });
    // The id passed to fromMap beats the stored doc_ref 'other', and the null written for isHidden
    // is read back as false.
    expect(RatingUser.fromMap({ ...given, doc_ref: 'other' }, 'r1')).toMatchObject({ docRef: 'r1', isHidden: false });
    expect(RatingUser.fromMap({ rating: '4.5' }).rating).toBe(4.5);
    // A rating has no fallback: null and text that is not a number both throw. The price of a
    // SuggestedProvider becomes 0 for the same inputs.
    for (const rating of [null, 'good']) expect(() => RatingUser.fromMap({ rating })).toThrow('"rating"');
  });

  test('AppNotification', () => {
    // The timestamp may be a Timestamp, as in the round trip, or ready-made text, which is kept
    // word for word.
    expect(AppNotification.fromMap({ title: 'Hello', timestamp: '5 minutes ago' }, 'n1')).toMatchObject({
      id: 'n1',
      body: '',
      image: defaultProfilePicture,
      seen: false,
      timestamp: '5 minutes ago',
      actions: [],
    });
    // A missing timestamp becomes the text '0', not a number or a Timestamp.
    expect(AppNotification.fromMap({}).timestamp).toBe('0');
    // A number is neither of the two accepted forms, so it is refused instead of being converted.
    expect(() => AppNotification.fromMap({ timestamp: 5 })).toThrow('"timestamp"');
  });

  test('Ticket and Block', () => {
    // Taken before the models are created, so it is a lower bound for the times they fill in
    // themselves.
    const before = Timestamp.now();
    // Both models fill an unset time with the current moment. Ticket passes the function
    // Timestamp.now instead of its result, so the time is not fixed once for all tickets when the
    // module loads. Equality is allowed because everything can happen within one millisecond.
    for (const made of [new Ticket().toMap().date_time, new Block().toMap().block_time])
      expect((made as Timestamp).toMillis()).toBeGreaterThanOrEqual(before.toMillis());
    // Text fields do not convert: the number 31 throws, although the text '31' passes in the round
    // trip.
    expect(() => Ticket.fromMap({ ticket_number: 31 })).toThrow('"ticket_number"');
    // With no map at all the result is undefined, not an empty Block.
    expect(Block.fromMap(undefined)).toBeUndefined();
  });

  test('SuggestedProvider', () => {
    // Covers a number, numeric text, a fraction, other text and null. The last two have no numeric
    // value, so the fallback 0 of the price applies.
    const prices = [150, '150', 12.5, 'abc', null].map((price) => SuggestedProvider.fromMap({ price }).price);
    expect(prices).toEqual([150, 150, 12.5, 0, 0]);
    // The spaces around the uid are trimmed on reading. An unknown status gives undefined and does
    // not throw, so callers must handle an offer without a status.
    expect(SuggestedProvider.fromMap({ uid: ' u2 ', offer_status: 'accepted' })).toMatchObject({
      uid: 'u2',
      offerStatus: undefined,
    });
    // The trim must be skipped for a missing uid, since calling it on undefined would throw.
    expect(SuggestedProvider.fromMap({}).uid).toBeUndefined();
  });
});

describe('TempUser (an unfinished sign-in)', () => {
  test('is read from the stored preference', () => {
    // The stored form holds what JSON can express: names prefixed with their type, the picture as
    // a list of numbers and the time in milliseconds. 255 is the largest value a byte can have.
    const kept = {
      processType: 'ProcessType.sign_up',
      profileType: 'ProfileType.customer',
      image: [1, 255],
      lastTryTime: 1_700_000_000_005,
    };
    const read = TempUser.fromPreference(JSON.stringify(kept));
    // Reading strips the prefix, so 'ProcessType.sign_up' becomes 'sign_up', and turns the list
    // into a Uint8Array.
    expect(read).toMatchObject({ processType: 'sign_up', profileType: 'customer', image: Uint8Array.of(1, 255) });
    // Writing must restore the prefixes, the number list and the milliseconds. If reading failed,
    // read is undefined and the expectation fails as well.
    expect(read?.toMap()).toMatchObject(kept);
    // Without its prefix 'sign_up' matches no stored name, so the process type falls back to
    // 'login'. The time 0 is falsy but present, so it satisfies the required field and becomes the
    // epoch.
    expect(TempUser.fromPreference('{"processType":"sign_up","lastTryTime":0}')).toMatchObject({
      processType: 'login',
      profileType: 'user',
      lastTryTime: new Timestamp(0),
    });
  });

  // The inputs fail at different stages. For undefined, the text 'null' is parsed instead and the
  // result is not a map; '' and '{' make JSON.parse throw. '{}' lacks the required lastTryTime,
  // 'now' is not a number of milliseconds, and the email 5 is not text. One bad field therefore
  // discards the entire sign-in, even when lastTryTime is valid.
  test.each([undefined, '', '{', 'null', '[]', '{}', '{"lastTryTime":"now"}', '{"lastTryTime":0,"email":5}'])(
    'is undefined if the stored preference is %j',
    (json) => expect(TempUser.fromPreference(json)).toBeUndefined(),
  );
});
