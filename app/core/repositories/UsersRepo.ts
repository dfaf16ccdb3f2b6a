// People: their documents, their devices, and who follows whom.

import { deviceId } from '#platform/device.ts';
import { uploadFile } from '#platform/files.ts';
import { callFunction } from '#platform/functions.ts';
import { pushes } from '#platform/push.ts';
import { ArrayRemoval, failedAs, Increment, type Write } from '#wire/documents.ts';
import { AuthService } from '../data/AuthService.ts';
import { applicationType } from '../data/applicationType.ts';
import { FirestorePath } from '../data/FirestorePath.ts';
import { FirestoreService } from '../data/FirestoreService.ts';
import { type Live, unchanging } from '../data/live.ts';
import { inPassing, logFailure, succeeds } from '../data/logFailure.ts';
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

  /** Absent while the person has no document. */
  getUserStream(uid: string): Live<AppUser | undefined> {
    return FirestoreService.instance.getDocumentStream({
      path: FirestorePath.userPath(uid),
      builder: (map) => AppUser.fromMap(map),
    });
  }

  /** The signed-in person. */
  getAppUserStream(): Live<AppUser | undefined> {
    const uid = AuthService.instance.currentUserUid();
    return uid ? this.getUserStream(uid) : unchanging(undefined);
  }

  getAppUser(uid: string): Promise<AppUser | undefined> {
    return FirestoreService.instance.getDocumentSnapshot({
      path: FirestorePath.userPath(uid),
      builder: (map) => AppUser.fromMap(map),
    });
  }

  /** The uid of whoever has this national number. It can be asked for only right after a sign-on with that number. */
  async findByNationalNumber(nafazUserId: string): Promise<string | undefined> {
    const [uid] = await FirestoreService.instance.getCollectionListWithCondition({
      path: 'users',
      builder: (_, id) => id,
      queryBuilder: (query) => query.where('nafazUserId', 'equal', nafazUserId),
    });
    return uid;
  }

  /** Puts the record in the place of the whole document. Answers whether it is stored. */
  async createNewUser(user: AppProviderUser): Promise<boolean> {
    const { uid, signOnSignature: signature } = user;
    if (!uid) return false;
    const path = FirestorePath.userPath(uid);
    // Who they are was found while they were a guest. The services take their national number only with its proof.
    const proof: Write[] = signature
      ? [{ kind: 'replace', path: FirestorePath.signOnProof(uid), data: { signature } }]
      : [];
    return succeeds(path, async () => {
      const store = (kind: 'create' | 'replace') =>
        FirestoreService.instance.writeTogether([...proof, { kind, path, data: user.toMap() }]);
      // A request that was given up and arrives late must not undo what came after it.
      await store('create').catch((error) => {
        if (!failedAs(error, 'exists', 'refused')) throw error;
        return store('replace');
      });
      user.remember();
    });
  }

  /** Makes this device the one on which the account is signed in, and lets it get pushes. */
  async setUserDeviceId(): Promise<void> {
    const uid = AuthService.instance.currentUserUid();
    if (!uid) return;
    const path = FirestorePath.userPath(uid);
    void inPassing(path, this.setUserToken(pushes.token, applicationType()));
    await FirestoreService.instance.set({ path, data: { device_id: deviceId() } });
  }

  /** A new token takes the place of all others. One that is taken away leaves them, since another device may be in use. */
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

  /** "ar" or "en": the services write to the person in it. */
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
    await inPassing(path, FirestoreService.instance.update({ path, data: { user_notifications_count: count } }));
  }

  /** Answers the address of the picture, which the caller puts into the person's record. */
  uploadUserProfilePicture(file: PickedFile, uid: string): Promise<string> {
    return uploadFile(`${FirestorePath.userPath(uid)}/${uploadTime()}${plainName(file.name)}`, file);
  }

  /** The uids of those who follow the person; an absent one for a document that names nobody. */
  getUserFollowers(uid: string): Live<(string | undefined)[]> {
    return FirestoreService.instance.getCollectionStream({
      path: FirestorePath.userFollowers(uid),
      builder: (map) => (typeof map?.uid === 'string' ? map.uid : undefined),
    });
  }

  /** Answers whether the signed-in person follows the other now. */
  async addOrRemoveFollowerToUser(followedId: string): Promise<boolean> {
    return (await callFunction('europe-west3', 'addRemoveFollowerToUser', { followed_id: followedId })) === true;
  }

  /** False as well when it cannot be found out. */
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

  /** Keeps the list of advertisers that a person follows. */
  addRemoveAdvertiserToFollowing(uid: string, advertiserId: string, add: boolean): Promise<void> {
    const service = FirestoreService.instance;
    const advertiser = { path: FirestorePath.userPath(uid), array: 'following_advertisers', data: [advertiserId] };
    return add ? service.addItemInArrayInDocument(advertiser) : service.removeSingleItemFromArrayInDocument(advertiser);
  }

  /** The form is what the person writes it in, as for `review`. */
  newAdvertiserRate({ id, rating, comment, reviewerName }: RatingAdvertiser, form: object): Promise<void> {
    const review = { revieweeId: id, rating, comment, reviewerName, requestAdId: '' };
    return RatingUserRepo.instance.review(review, form);
  }

  /** Each of the two apps has tickets of its own. */
  getTicket(uid: string, ticketId: string, isUser = applicationType() === 'user'): Promise<Ticket | undefined> {
    const { userTicketsDocument, providerTicketsDocument } = FirestorePath;
    return FirestoreService.instance.getDocumentSnapshot({
      path: (isUser ? userTicketsDocument : providerTicketsDocument)(uid, ticketId),
      builder: (map) => Ticket.fromMap(map),
    });
  }

  /** The newest first. */
  getUserOrProviderTickets(uid: string, isUser = applicationType() === 'user'): Promise<Ticket[]> {
    const { userTicketsCollection, providerTicketsCollection } = FirestorePath;
    return FirestoreService.instance.getCollectionListWithCondition({
      path: (isUser ? userTicketsCollection : providerTicketsCollection)(uid),
      builder: (map) => Ticket.fromMap(map),
      queryBuilder: (query) => query.orderBy('date_time', 'descending'),
    });
  }
}

/** What of a file's name can stand in a path. */
function plainName(name: string): string {
  const [last = ''] = name.split(/[/\\]/).slice(-1);
  return last.replace(/\p{Cc}/gu, '').replace(/\.{2,}/g, '');
}
