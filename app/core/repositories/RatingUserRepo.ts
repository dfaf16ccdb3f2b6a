// What people say of each other.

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
  /** The number of the order that it is about; empty when it is about an advertiser, absent when it comes from a chat. */
  requestAdId: string | undefined;
  /** Whether the person who rates is a user or a provider. */
  isUser?: boolean;
};

export class RatingUserRepo {
  static readonly instance = new RatingUserRepo();

  /**
   * In the name of the signed-in person. Averages and counts follow by themselves. The form is what the person writes it
   * in.
   */
  async review({ isUser = true, ...review }: Review, form: object): Promise<void> {
    await storeOnce(given(review.revieweeId, isUser), form, ratingOf(review));
  }

  /** As `review`, and the stars stand on the order as well: both are stored or neither. */
  async reviewOrder(orderId: string, { isUser = true, ...review }: Review, form: object): Promise<void> {
    const stars = { [isUser ? 'provider_rating' : 'user_rating']: ratingText(review.rating) };
    const order = FirestorePath.orderDocumentInOrdersCollection(orderId);
    await storeOnce(given(review.revieweeId, isUser), form, {
      ...ratingOf(review),
      write: (rating) =>
        FirestoreService.instance.writeTogether([rating, { kind: 'update', path: order, data: stars }]),
    });
  }

  /** What users or providers said of the person, the newest first. */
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
      path: given(id, isUser),
      builder: (map, docRef) => RatingUser.fromMap(map, docRef),
      queryBuilder: (query) => query.orderBy('date_time', 'descending'),
      limit,
      next,
    });
  }
}

const ratingOf = (review: Omit<Review, 'isUser'>) => ({
  complete: async () => new RatingUser({ ...review, reviewerId: AuthService.instance.signedInUid() }),
  begin: async () => ({ dateTime: Timestamp.now() }),
});

const given = (uid: string, byUsers: boolean) =>
  byUsers ? FirestorePath.usersReviews(uid) : FirestorePath.providersReviews(uid);
