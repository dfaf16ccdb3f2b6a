import { AppUser } from './AppUser.ts';
import { defaultProfilePicture } from './defaultPictures.ts';
import { custom, number, point, text, texts, timestamp, truth, unstored } from './fields.ts';
import { record } from './record.ts';

/** Entries that are no texts are passed over. */
const textsAmong = (key: string) =>
  custom<string[]>(
    key,
    (stored) => (Array.isArray(stored) ? stored.filter((entry) => typeof entry === 'string') : []),
    (value) => [...value],
  );

/** A person as a service provider: the document of `AppUser`, and every field of it, with the provider's own keys. */
export class AppProviderUser extends record({
  ...AppUser.fields,
  personalProfile: text('personal_profile'),
  waitingServices: texts('waiting_services').readsAs([]),
  activeServices: textsAmong('active_services').readsAs([]),
  inactiveServices: texts('inactive_services').readsAs([]),
  previousWork: texts('previous_work').readsAs([]),
  providerProfileImage: text('provider_image').storedAs(defaultProfilePicture),
  status: text('status').writesAs('approved'),
  isInvestor: truth('is_investor').storedAs(false),
  providerLocation: point('provider_location'),
  providerExperiences: texts('provider_experiences'),
  muteProviderNotificationSound: truth('mute_provider_notification_sound').readsAs(false),
  providerVerificationInProgress: truth('verification_provider_in_progress').readsAs(false),
  isProviderVerified: truth('is_provider_verified').readsAs(false),
  lastLocationUpdateTime: timestamp('last_location_update_time').leftOutWhenAbsent(),
  updatedFromVorlen: truth('updated_from_vorlen').startsAs(false),

  ratingAsProvider: number('avg_rating_as_provider').orKey('avg_rating_as_user').or(0).onlyRead(),
  /** Of the national sign-on that has told the national number. */
  signOnSignature: unstored<string>(),
  /** What the provider asks for an order, and how far from it they are in kilometres: set by the list of offers. */
  offerPrice: unstored<number>(),
  distance: unstored<number>(),
}) {}
