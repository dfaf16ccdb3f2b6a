import { isArabic } from '../localization/language.ts';
import { Country } from './Country.ts';
import { defaultProfilePicture, newAccountPicture } from './defaultPictures.ts';
import { AccountStatus, ProfileType } from './enumerations.ts';
import { boolean, integer, map, nested, number, oneOf, text, texts } from './fields.ts';
import { lastSeen } from './lastSeen.ts';
import { record } from './record.ts';

/**
 * A user's document. `AppProviderUser` reads the same document, with additional fields for providers.
 *
 * Everybody can read these documents, even guests. If other users must not see a new field, add its key to the hidden
 * keys of `users/{uid}` in `services/rules/rules.ts`.
 *
 * To update some fields of a user, the app stores a new record that contains only these fields. Avoid initial values
 * (`or`, `startsAs`), because they would overwrite the stored values.
 */
export class AppUser extends record({
  /** Whether the marketplace publishes its own advertisements with this account. */
  qeshOffers: boolean('qesh_offers'),
  /** National ID number. Set after the national single sign-on has confirmed the user's identity. */
  nafazUserId: text('nafazUserId'),
  providerAccountStatus: text('provider_account_status'),
  userID: text('UserID'),
  uid: text('uid'),
  fullName: text('full_name'),
  userProfileImage: text('user_image').readsAs(defaultProfilePicture).writesAs(newAccountPicture),
  phoneNumber: text('phone_number'),
  email: text('email').storedAs(''),
  brief: text('brief').storedAs(''),
  isVerified: boolean('is_verified').storedAs(false),
  profileType: oneOf('profile_type', ProfileType),
  accountStatus: oneOf('account_status', AccountStatus),
  orders: texts('orders').storedAs([]),
  ads: texts('ads').storedAs([]),
  notificationsSeen: map('notifications_seen'),
  isProvider: boolean('is_provider').storedAs(false),
  isBlocked: boolean('is_blocked').storedAs(false),
  lastSeen: lastSeen('last_seen'),
  /** Language of the messages that the services send to the user: "ar" or "en". */
  userAppLanguage: text('user_app_language').startsAs(() => (isArabic() ? 'ar' : 'en')),
  favouriteListings: texts('favourite_listings').readsAs([]),
  followingAdvertisers: texts('following_advertisers').readsAs([]),
  seenListings: texts('seen_listings').readsAs([]),
  muteUserNotificationSound: boolean('mute_user_notification_sound').storedAs(false),
  userAccountVerificationInProgress: boolean('verification_in_progress').storedAs(false),
  userVisitsCount: number('user_visits_count').storedAs(0),
  isAppRatedByUser: boolean('is_app_rated_by_user').storedAs(false),
  deviceId: text('device_id'),
  nationality: nested('nationality', () => Country),
  licenceId: text('licence_id'),

  // Maintained by the services. The app only reads these fields.
  ratingAsUser: number('avg_rating_as_user').orKey('avg_rating_as_provider').or(0).readOnly(),
  ratingAsAdvertiser: number('rating_as_advertiser').readsAs(0).readOnly(),
  ratingAsAdvertiserCount: integer('rating_as_advertiser_count').readsAs(0).readOnly(),
  unseenMessagesCount: number('unseen_messages_count').readsAs(0).readOnly(),
  userNotificationsCount: number('user_notifications_count').readsAs(0).readOnly(),
  maxUserOrderCount: number('orders_count').readsAs(0).readOnly(),
}) {}

/** Whether the user is verified, either by the national single sign-on or by uploaded documents. */
export function hasVerifiedBadge({ nafazUserId, isVerified }: Pick<AppUser, 'nafazUserId' | 'isVerified'>): boolean {
  return Boolean(nafazUserId || isVerified);
}
