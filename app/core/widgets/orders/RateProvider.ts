import { makeAutoObservable } from 'mobx';
import { applicationType } from '../../data/applicationType.ts';
import { tr } from '../../localization/tr.ts';
import { RatingUserRepo } from '../../repositories/RatingUserRepo.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';
import { save } from '../../services/save.tsx';

export interface RatedOrder {
  orderId: string;
  /** The other side of the order: its provider, or in the partner app whoever ordered. */
  revieweeId: string;
  /** The order's number. A rating that comes from a chat has neither it nor the name. */
  requestAdId?: string | undefined;
  /** Of whoever rates. */
  reviewerName?: string | undefined;
}

/** What one side of an order says of the other. */
export class RateProvider {
  /** In halves, and 0 until a star was tapped. */
  rating = 0;
  comment = '';
  readonly #order: RatedOrder;
  readonly #close: () => void;

  constructor(order: RatedOrder, close: () => void) {
    this.#order = order;
    this.#close = close;
    makeAutoObservable(this, {}, { autoBind: true });
  }

  rate(rating: number): void {
    this.rating = rating;
  }

  type(comment: string): void {
    this.comment = comment;
  }

  async send(): Promise<void> {
    const { rating, comment } = this;
    const { orderId, revieweeId, requestAdId, reviewerName } = this.#order;
    const isUser = applicationType() === 'user';
    const review = { revieweeId, rating, comment, requestAdId, reviewerName, isUser };
    if (rating === 0) return;
    await save(() => RatingUserRepo.instance.reviewOrder(orderId, review, this), { saved: this.thank, sends: this });
  }

  private thank(): void {
    this.#close();
    FeedbackService.instance.tell({ kind: 'done', title: tr('send_rate'), desc: tr('send_rate_msg') });
  }
}
