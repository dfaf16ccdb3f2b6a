import { makeAutoObservable } from 'mobx';
import { applicationType } from '../../data/applicationType.ts';
import { tr } from '../../localization/tr.ts';
import { RatingUserRepo } from '../../repositories/RatingUserRepo.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';
import { save } from '../../services/save.tsx';

export interface RatedOrder {
  orderId: string;
  /** The user who is rated. This is the provider of the order, or its customer if the provider writes the rating. */
  revieweeId: string;
  /** The order number. If the user rates from the chat screen, this number and `reviewerName` are absent. */
  requestAdId?: string | undefined;
  reviewerName?: string | undefined;
}

/** State of the form in which one party of an order rates the other. */
export class RateProvider {
  /** In steps of 0.5. Stays 0 until the user selects a star. */
  rating = 0;
  comment = '';
  readonly #order: RatedOrder;
  readonly #close: () => void;

  constructor(order: RatedOrder, close: () => void) {
    this.#order = order;
    this.#close = close;
    makeAutoObservable(this, {}, { autoBind: true });
  }

  setRating(rating: number): void {
    this.rating = rating;
  }

  setComment(comment: string): void {
    this.comment = comment;
  }

  async send(): Promise<void> {
    const { rating, comment } = this;
    const { orderId, revieweeId, requestAdId, reviewerName } = this.#order;
    const isUser = applicationType() === 'user';
    const review = { revieweeId, rating, comment, requestAdId, reviewerName, isUser };
    if (rating === 0) return;
    await save(() => RatingUserRepo.instance.reviewOrder(orderId, review, this), {
      onSaved: this.finish,
      record: this,
    });
  }

  private finish(): void {
    this.#close();
    FeedbackService.instance.showMessage({ kind: 'done', title: tr('send_rate'), desc: tr('send_rate_msg') });
  }
}
