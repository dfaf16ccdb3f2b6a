// What people say of each other.

import { type Stored, Timestamp } from '#wire/values.ts';
import { RatingUser } from '../models/RatingUser.ts';
import { AuthService } from '../services/AuthService.ts';
import { FirestorePath } from '../services/FirestorePath.ts';
import { FirestoreService } from '../services/FirestoreService.ts';
import type { Page } from '../services/Page.ts';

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

  /** In the name of the signed-in person. Averages and counts follow by themselves. */
  async review({ isUser = true, ...review }: Review): Promise<void> {
    const reviewerId = AuthService.instance.currentUserUid();
    const rating = new RatingUser({ ...review, reviewerId, dateTime: Timestamp.now() });
    await FirestoreService.instance.addDocument({ path: given(review.revieweeId, isUser), data: rating.toMap() });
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

const given = (uid: string, byUsers: boolean) =>
  byUsers ? FirestorePath.usersReviews(uid) : FirestorePath.providersReviews(uid);
