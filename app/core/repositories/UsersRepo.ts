// Users: their documents, devices and followers.

import { deviceId } from '#platform/device.ts';
import { uploadFile } from '#platform/files.ts';
import { callFunction } from '#platform/functions.ts';
import { pushes } from '#platform/push.ts';
import { ArrayRemoval, hasErrorCode, Increment, type Write } from '#wire/documents.ts';
import { AuthService } from '../data/AuthService.ts';
import { applicationType } from '../data/applicationType.ts';
import { FirestorePath } from '../data/FirestorePath.ts';
import { FirestoreService } from '../data/FirestoreService.ts';
import { logFailure, logIfFails, trySucceeds } from '../data/logFailure.ts';
import { type Subscribable, subscribableOf } from '../data/subscribable.ts';
import { uploadTime } from '../data/uploads.ts';
import type { AppProviderUser } from '../models/AppProviderUser.ts';
import { AppUser } from '../models/AppUser.ts';
import type { ApplicationType } from '../models/enumerations.ts';
import type { PickedFile } from '../models/PickedFile.ts';
import type { RatingAdvertiser } from '../models/RatingAdvertiser.ts';
import { Ticket } from '../models/Ticket.ts';
import { RatingUserRepo } from './RatingUserRepo.ts';

export class UsersRepo {
  static readonly instance = new UsersRepo();

  /** Emits undefined while the user has no document. */
  getUserStream(uid: string): Subscribable<AppUser | undefined> {
    return FirestoreService.instance.getDocumentStream({
      path: FirestorePath.userPath(uid),
      builder: (map) => AppUser.fromMap(map),
    });
  }

  /** Emits the signed-in user, or undefined for a guest. */
  getAppUserStream(): Subscribable<AppUser | undefined> {
    const uid = AuthService.instance.currentUserUid();
    return uid ? this.getUserStream(uid) : subscribableOf(undefined);
  }

  getAppUser(uid: string): Promise<AppUser | undefined> {
    return FirestoreService.instance.getDocumentSnapshot({
      path: FirestorePath.userPath(uid),
      builder: (map) => AppUser.fromMap(map),
    });
  }

  /**
   * Returns the uid of the user with this national ID number. The services only answer a person who has just proven
   * through the national sign-on that the number is theirs.
   */
  async findByNationalNumber(nafazUserId: string): Promise<string | undefined> {
    const [uid] = await FirestoreService.instance.getCollectionListWithCondition({
      path: 'users',
      builder: (_, id) => id,
      queryBuilder: (query) => query.where('nafazUserId', 'equal', nafazUserId),
    });
    return uid;
  }

  /** Creates the user's document. If there already is one, replaces it completely. Returns whether this succeeded. */
  async createNewUser(user: AppProviderUser): Promise<boolean> {
    const { uid, signOnSignature: signature } = user;
    if (!uid) return false;
    const path = FirestorePath.userPath(uid);
    // The services only store a national ID number together with this proof of the user's identity.
    const proof: Write[] = signature
      ? [{ kind: 'replace', path: FirestorePath.signOnProof(uid), data: { signature } }]
      : [];
    return trySucceeds(path, async () => {
      const store = (kind: 'create' | 'replace') =>
        FirestoreService.instance.writeTogether([...proof, { kind, path, data: user.toMap() }]);
      // Try "create" first. If this request times out and arrives after a retry, it fails instead of overwriting the
      // newer data. Both errors below can mean that the document already exists, so replace it.
      await store('create').catch((error) => {
        if (!hasErrorCode(error, 'exists', 'refused')) throw error;
        return store('replace');
      });
      user.markStored();
    });
  }

  /** Makes this device the only one on which the account is signed in, and enables push notifications on it. */
  async setUserDeviceId(): Promise<void> {
    const uid = AuthService.instance.currentUserUid();
    if (!uid) return;
    const path = FirestorePath.userPath(uid);
    void logIfFails(path, this.setUserToken(pushes.token, applicationType()));
    await FirestoreService.instance.set({ path, data: { device_id: deviceId() } });
  }

  /**
   * Adds or removes a device's token for push notifications. A new token replaces all others, because users can only
   * be signed in on one device. Removing a token keeps the others, because the user may have signed in on another
   * device in the meantime.
   */
  async setUserToken(
    token: string,
    application: ApplicationType,
    { addingToken = true }: { addingToken?: boolean } = {},
  ): Promise<void> {
    const uid = AuthService.instance.currentUserUid();
    if (!uid) return;
    const key = application === 'user' ? 'user_pn_token' : 'provider_pn_token';
    await FirestoreService.instance.set({
      path: FirestorePath.userPath(uid),
      data: { [key]: addingToken ? [token] : new ArrayRemoval([token]), user_visits_count: new Increment(1) },
    });
  }

  /** Sets the language of messages that the services send to the user: "ar" or "en". */
  async updateUserAppLanguage(language: string): Promise<void> {
    const uid = AuthService.instance.currentUserUid();
    if (!uid) return;
    await FirestoreService.instance.update({
      path: FirestorePath.userPath(uid),
      data: { user_app_language: language },
    });
  }

  async updateUserNotificationsCount(count: number): Promise<void> {
    const uid = AuthService.instance.currentUserUid();
    if (!uid) return;
    const path = FirestorePath.userPath(uid);
    await logIfFails(path, FirestoreService.instance.update({ path, data: { user_notifications_count: count } }));
  }

  /** Only uploads the picture. The caller has to store the returned URL in the user's record. */
  uploadUserProfilePicture(file: PickedFile, uid: string): Promise<string> {
    return uploadFile(`${FirestorePath.userPath(uid)}/${uploadTime()}${safeFileName(file.name)}`, file);
  }

  /** Emits the uids of the user's followers. An entry is undefined if its document has no uid. */
  getUserFollowers(uid: string): Subscribable<(string | undefined)[]> {
    return FirestoreService.instance.getCollectionStream({
      path: FirestorePath.userFollowers(uid),
      builder: (map) => (typeof map?.uid === 'string' ? map.uid : undefined),
    });
  }

  /** Follows or unfollows another user. Returns whether the signed-in user now follows them. */
  async addOrRemoveFollowerToUser(followedId: string): Promise<boolean> {
    return (await callFunction('europe-west3', 'addRemoveFollowerToUser', { followed_id: followedId })) === true;
  }

  /** Also returns false if the request fails. */
  async checkIfUserIsFollower({
    followedId,
    followerId,
  }: {
    followedId: string;
    followerId: string | undefined;
  }): Promise<boolean> {
    if (!followerId) return false;
    const path = FirestorePath.userFollower(followedId, followerId);
    try {
      return await FirestoreService.instance.getDocumentSnapshot({
        path,
        builder: (map = {}) => Object.keys(map).length > 0,
      });
    } catch (error) {
      logFailure(path, error);
      return false;
    }
  }

  /** Adds an advertiser to the user's list of followed advertisers, or removes them from it. */
  addRemoveAdvertiserToFollowing(uid: string, advertiserId: string, add: boolean): Promise<void> {
    const service = FirestoreService.instance;
    const advertiser = { path: FirestorePath.userPath(uid), array: 'following_advertisers', data: [advertiserId] };
    return add ? service.addItemInArrayInDocument(advertiser) : service.removeSingleItemFromArrayInDocument(advertiser);
  }

  /** Stores a rating of an advertiser. Retries with the same `form` object do not store the rating twice. */
  newAdvertiserRate({ id, rating, comment, reviewerName }: RatingAdvertiser, form: object): Promise<void> {
    const review = { revieweeId: id, rating, comment, reviewerName, requestAdId: '' };
    return RatingUserRepo.instance.review(review, form);
  }

  /** Returns a support ticket. The user app and the provider app have separate tickets. */
  getTicket(uid: string, ticketId: string, isUser = applicationType() === 'user'): Promise<Ticket | undefined> {
    const { userTicketsDocument, providerTicketsDocument } = FirestorePath;
    return FirestoreService.instance.getDocumentSnapshot({
      path: (isUser ? userTicketsDocument : providerTicketsDocument)(uid, ticketId),
      builder: (map) => Ticket.fromMap(map),
    });
  }

  /** Returns the user's tickets, newest first. */
  getUserOrProviderTickets(uid: string, isUser = applicationType() === 'user'): Promise<Ticket[]> {
    const { userTicketsCollection, providerTicketsCollection } = FirestorePath;
    return FirestoreService.instance.getCollectionListWithCondition({
      path: (isUser ? userTicketsCollection : providerTicketsCollection)(uid),
      builder: (map) => Ticket.fromMap(map),
      queryBuilder: (query) => query.orderBy('date_time', 'descending'),
    });
  }
}

/** Returns the part of a file name that is safe to use in a path. */
function safeFileName(name: string): string {
  const [last = ''] = name.split(/[/\\]/).slice(-1);
  return last.replace(/\p{Cc}/gu, '').replace(/\.{2,}/g, '');
}
