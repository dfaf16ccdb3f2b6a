import { makeAutoObservable } from 'mobx';
import { AuthService } from '#core/data/AuthService.ts';
import { tr } from '#core/localization/tr.ts';
import type { AppUser } from '#core/models/AppUser.ts';
import { UsersRepo } from '#core/repositories/UsersRepo.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import { save } from '#core/services/save.tsx';

export class AdvertiserNewRateScreenProvider {
  /** Number of stars, in steps of 0.5. */
  advertiserRate = 0;
  comment = '';
  readonly #advertiser: AppUser;
  readonly #close: () => void;

  constructor(advertiser: AppUser, close: () => void) {
    this.#advertiser = advertiser;
    this.#close = close;
    makeAutoObservable(this, {}, { autoBind: true });
  }

  setRating(stars: number): void {
    this.advertiserRate = stars;
  }

  setComment(comment: string): void {
    this.comment = comment;
  }

  async sendRateButton(): Promise<void> {
    await save(this.store, { onSaved: this.showThanks, record: this });
  }

  private async store(): Promise<void> {
    const rating = {
      id: this.#advertiser.uid ?? '',
      reviewerId: AuthService.instance.signedInUid(),
      reviewerName: SettingsProvider.instance.appUser?.fullName,
      rating: this.advertiserRate,
      comment: this.comment.trim(),
    };
    await UsersRepo.instance.newAdvertiserRate(rating, this);
  }

  private showThanks(): void {
    this.#close();
    FeedbackService.instance.showMessage({
      kind: 'done',
      title: tr('your_rate_added'),
      desc: tr('your_rate_added_message'),
    });
  }
}
