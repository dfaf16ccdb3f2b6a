import { isArabic } from '../localization/language.ts';
import { Country } from './Country.ts';
import { defaultProfilePicture, newAccountPicture } from './defaultPictures.ts';
import { AccountStatus, ProfileType } from './enumerations.ts';
import { integer, map, nested, number, oneOf, text, texts, truth } from './fields.ts';
import { lastSeen } from './lastSeen.ts';
import { record } from './record.ts';

/**
 * A person, as the app's users see them. `AppProviderUser` is the same document with the keys of a service provider.
 *
 * Fields begin absent, so that the `changes()` of a record made by hand are the keys that it was given, ready for an
 * update of the stored document.
 */
export class AppUser extends record({
  /** The account that publishes the platform's own offers. */
  qeshOffers: truth('qesh_offers'),
  /** Set once the national single sign-on has confirmed the person. */
  nafazUserId: text('nafazUserId'),
  providerAccountStatus: text('provider_account_status'),
  userID: text('UserID'),
  uid: text('uid'),
  fullName: text('full_name'),
  userProfileImage: text('user_image').readsAs(defaultProfilePicture).writesAs(newAccountPicture),
  phoneNumber: text('phone_number'),
  email: text('email').storedAs(''),
  brief: text('brief').storedAs(''),
  isVerified: truth('is_verified').storedAs(false),
  profileType: oneOf('profile_type', ProfileType),
  accountStatus: oneOf('account_status', AccountStatus),
  orders: texts('orders').storedAs([]),
  ads: texts('ads').storedAs([]),
  notificationsSeen: map('notifications_seen'),
  isProvider: truth('is_provider').storedAs(false),
  isBlocked: truth('is_blocked').storedAs(false),
  lastSeen: lastSeen('last_seen'),
  /** "ar" or "en": the services write to the person in it. */
  userAppLanguage: text('user_app_language').startsAs(() => (isArabic() ? 'ar' : 'en')),
  favouriteListings: texts('favourite_listings').readsAs([]),
  followingAdvertisers: texts('following_advertisers').readsAs([]),
  seenListings: texts('seen_listings').readsAs([]),
  muteUserNotificationSound: truth('mute_user_notification_sound').storedAs(false),
  userAccountVerificationInProgress: truth('verification_in_progress').storedAs(false),
  userVisitsCount: number('user_visits_count').storedAs(0),
  isAppRatedByUser: truth('is_app_rated_by_user').storedAs(false),
  deviceId: text('device_id'),
  nationality: nested('nationality', () => Country),
  licenceId: text('licence_id'),

  // Kept by the services.
  ratingAsUser: number('avg_rating_as_user').orKey('avg_rating_as_provider').or(0).onlyRead(),
  ratingAsAdvertiser: number('rating_as_advertiser').readsAs(0).onlyRead(),
  ratingAsAdvertiserCount: integer('rating_as_advertiser_count').readsAs(0).onlyRead(),
  unseenMessagesCount: number('unseen_messages_count').readsAs(0).onlyRead(),
  userNotificationsCount: number('user_notifications_count').readsAs(0).onlyRead(),
  maxUserOrderCount: number('orders_count').readsAs(0).onlyRead(),
}) {}

/** Whether others see the mark beside the name: the national sign-on gives it, and so do papers that were checked. */
export function hasMark({ nafazUserId, isVerified }: Pick<AppUser, 'nafazUserId' | 'isVerified'>): boolean {
  return Boolean(nafazUserId || isVerified);
}
