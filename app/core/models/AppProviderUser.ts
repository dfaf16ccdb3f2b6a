import { AppUser } from './AppUser.ts';
import { defaultProfilePicture } from './defaultPictures.ts';
import { boolean, custom, number, point, text, texts, timestamp, transient } from './fields.ts';
import { record } from './record.ts';

/** A list of strings. Entries of other types are skipped. */
const lenientTexts = (key: string) =>
  custom<string[]>(
    key,
    (stored) => (Array.isArray(stored) ? stored.filter((entry) => typeof entry === 'string') : []),
    (value) => [...value],
  );

/** A user who is a service provider. Read from the same document as `AppUser`, with additional fields for providers. */
export class AppProviderUser extends record({
  ...AppUser.fields,
  personalProfile: text('personal_profile'),
  waitingServices: texts('waiting_services').readsAs([]),
  activeServices: lenientTexts('active_services').readsAs([]),
  inactiveServices: texts('inactive_services').readsAs([]),
  previousWork: texts('previous_work').readsAs([]),
  providerProfileImage: text('provider_image').storedAs(defaultProfilePicture),
  status: text('status').writesAs('approved'),
  isInvestor: boolean('is_investor').storedAs(false),
  providerLocation: point('provider_location'),
  providerExperiences: texts('provider_experiences'),
  muteProviderNotificationSound: boolean('mute_provider_notification_sound').readsAs(false),
  providerVerificationInProgress: boolean('verification_provider_in_progress').readsAs(false),
  isProviderVerified: boolean('is_provider_verified').readsAs(false),
  lastLocationUpdateTime: timestamp('last_location_update_time').omitIfAbsent(),
  updatedFromVorlen: boolean('updated_from_vorlen').startsAs(false),

  ratingAsProvider: number('avg_rating_as_provider').orKey('avg_rating_as_user').or(0).readOnly(),
  /** Signature from the national single sign-on. Proves that the national ID number belongs to the user. */
  signOnSignature: transient<string>(),
  /** Price of the provider's offer, and kilometres to the order's location. Only set in the list of offers. */
  offerPrice: transient<number>(),
  distance: transient<number>(),
}) {}
