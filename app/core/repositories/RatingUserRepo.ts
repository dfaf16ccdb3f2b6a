// Ratings that users give each other.

import { type Stored, Timestamp } from '#wire/values.ts';
import { AuthService } from '../data/AuthService.ts';
import { FirestorePath } from '../data/FirestorePath.ts';
import { FirestoreService } from '../data/FirestoreService.ts';
import type { Page } from '../data/Page.ts';
import { storeOnce } from '../data/storeOnce.ts';
import { RatingUser } from '../models/RatingUser.ts';
import { ratingText } from '../models/ratingText.ts';

type Review = {
  revieweeId: string;
  rating: number;
  comment: string;
  reviewerName: string | undefined;
  /** Number of the rated order. Empty for a rating of an advertiser, undefined for a rating from a chat. */
  requestAdId: string | undefined;
  /** Whether the reviewer is a user rather than a provider. */
  isUser?: boolean;
};

export class RatingUserRepo {
  static readonly instance = new RatingUserRepo();

  /**
   * Stores a rating by the signed-in user. The services then update averages and counts. Retries with the same `form`
   * object do not store the rating twice.
   */
  async review({ isUser = true, ...review }: Review, form: object): Promise<void> {
    await storeOnce(ratingsPath(review.revieweeId, isUser), form, storeOptions(review));
  }

  /** Like `review`, but also writes the stars to the order, in the same transaction. */
  async reviewOrder(orderId: string, { isUser = true, ...review }: Review, form: object): Promise<void> {
    const orderRating = { [isUser ? 'provider_rating' : 'user_rating']: ratingText(review.rating) };
    const orderPath = FirestorePath.orderDocumentInOrdersCollection(orderId);
    await storeOnce(ratingsPath(review.revieweeId, isUser), form, {
      ...storeOptions(review),
      write: (rating) =>
        FirestoreService.instance.writeTogether([rating, { kind: 'update', path: orderPath, data: orderRating }]),
    });
  }

  /**
   * Returns one page of the ratings that a user has received, newest first. If `isUser` is true, returns the ratings by
   * users, otherwise those by providers.
   */
  getReviews({
    id,
    isUser,
    limit,
    next,
  }: {
    id: string;
    isUser: boolean;
    limit: number;
    next?: Stored[] | undefined;
  }): Promise<Page<RatingUser>> {
    return FirestoreService.instance.getCollectionPage({
      path: ratingsPath(id, isUser),
      builder: (map, docRef) => RatingUser.fromMap(map, docRef),
      queryBuilder: (query) => query.orderBy('date_time', 'descending'),
      limit,
      next,
    });
  }
}

const storeOptions = (review: Omit<Review, 'isUser'>) => ({
  prepare: async () => new RatingUser({ ...review, reviewerId: AuthService.instance.signedInUid() }),
  initialValues: async () => ({ dateTime: Timestamp.now() }),
});

const ratingsPath = (uid: string, isByUsers: boolean) =>
  isByUsers ? FirestorePath.usersReviews(uid) : FirestorePath.providersReviews(uid);
