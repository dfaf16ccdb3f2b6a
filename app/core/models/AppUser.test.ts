import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { Timestamp } from '#wire/values.ts';
import { language } from '../localization/language.ts';
import { AppProviderUser } from './AppProviderUser.ts';
import { AppUser, hasVerifiedBadge } from './AppUser.ts';
import { Country } from './Country.ts';
import { defaultProfilePicture, newAccountPicture } from './defaultPictures.ts';

beforeAll(() => language.change('en_US'));
afterAll(() => language.change('ar_SA'));

describe('AppUser', () => {
  test('fills in defaults for missing fields', () => {
    expect(AppUser.fromMap({ profile_type: 'agent' })).toMatchObject({
      userProfileImage: defaultProfilePicture,
      email: '',
      orders: [],
      favouriteListings: [],
      profileType: undefined,
      lastSeen: undefined,
      ratingAsUser: 0,
      userNotificationsCount: 0,
    });
  });

  test('writes default pictures and the status "approved" for a new account', () => {
    expect(new AppProviderUser({ uid: 'u1' }).toMap()).toMatchObject({
      user_image: newAccountPicture,
      provider_image: defaultProfilePicture,
      status: 'approved',
      email: '',
      is_provider: false,
      user_app_language: 'en',
      updated_from_vorlen: false,
      full_name: null,
    });
  });

  test('changes() contains only the fields that were set or have a start value', () => {
    expect(new AppProviderUser({ uid: 'u1', nafazUserId: '1010101010', email: '' }).changes()).toEqual({
      uid: 'u1',
      nafazUserId: '1010101010',
      email: '',
      user_app_language: 'en',
      updated_from_vorlen: false,
    });
    expect(AppProviderUser.fromMap({ uid: 'u1' }).copy({ isAppRatedByUser: true }).changes()).toEqual({
      is_app_rated_by_user: true,
    });
  });

  test('falls back to the other rating when one is missing', () => {
    const both = { avg_rating_as_user: 3, avg_rating_as_provider: 4.5 };
    expect([AppUser.fromMap(both).ratingAsUser, AppProviderUser.fromMap(both).ratingAsProvider]).toEqual([3, 4.5]);
    expect(AppUser.fromMap({ avg_rating_as_provider: 4.5 }).ratingAsUser).toBe(4.5);
    expect(AppProviderUser.fromMap({ avg_rating_as_user: 3 }).ratingAsProvider).toBe(3);
  });

  test.each([
    ['now', 'now'],
    [new Timestamp(1_700_000_000, 5), new Timestamp(1_700_000_000, 5)],
    ['Timestamp(seconds=1700000000, nanoseconds=5)', new Timestamp(1_700_000_000, 5)],
    ['null', undefined],
  ])('reads last_seen %j', (last_seen, expected) => {
    expect(AppUser.fromMap({ last_seen }).lastSeen).toEqual(expected);
  });

  test.each([
    [{ nafazUserId: '1010101010', is_verified: false }, true],
    [{ is_verified: true }, true],
    [{ nafazUserId: null, is_verified: false }, false],
  ])('hasVerifiedBadge for a user stored as %j is %s', (stored, expected) => {
    expect(hasVerifiedBadge(AppUser.fromMap(stored))).toBe(expected);
  });

  test('derives the flag of a nationality from the country code', () => {
    const user = AppUser.fromMap({ nationality: { name: 'Egypt', code: 'EG', dial_code: '+20', flagUri: 'old.png' } });
    expect(user.nationality?.flagUri).toBe('flags/eg.png');
    expect(new Country({ code: 'SA' }).toMap().flagUri).toBe('flags/sa.png');
  });

  test('skips active services that are not strings and rejects an invalid provider location', () => {
    expect(AppProviderUser.fromMap({ active_services: ['1', true, '2'] }).activeServices).toEqual(['1', '2']);
    expect(() => AppProviderUser.fromMap({ provider_location: { _latitude: 1, _longitude: 2 } })).toThrow(
      '"provider_location"',
    );
  });
});
