import { makeAutoObservable } from 'mobx';
import type { RatingUser } from '../../models/RatingUser.ts';
import { RatingUserRepo } from '../../repositories/RatingUserRepo.ts';
import { PagedList } from '../lists/PagedList.ts';

/** The ratings that service providers gave a user. Hidden ones count towards the average but are not shown. */
export class RatingBodyProvider {
  readonly pagedList: PagedList<RatingUser>;

  constructor(userId: string) {
    this.pagedList = new PagedList((next) =>
      RatingUserRepo.instance.getReviews({ id: userId, isUser: false, limit: 20, next }),
    );
    makeAutoObservable(this, { pagedList: false });
  }

  get ratings(): RatingUser[] {
    return this.pagedList.items;
  }

  get visibleRatings(): RatingUser[] {
    return this.ratings.filter(({ isHidden }) => !isHidden);
  }

  get average(): number {
    return this.ratings.reduce((sum, { rating = 0 }) => sum + rating, 0) / (this.ratings.length || 1);
  }
}
