import { makeAutoObservable, observableRef } from 'mobx';
import { AuthService } from '#core/data/AuthService.ts';
import type { Progress } from '#core/data/progress.ts';
import { tr } from '#core/localization/tr.ts';
import type { PickedFile } from '#core/models/PickedFile.ts';
import { SponsoredAds } from '#core/models/SponsoredAds.ts';
import { SponsoredAdsRepo } from '#core/repositories/SponsoredAdsRepo.ts';
import type { PickedPlace } from '#core/screens/location/PlacePickerProvider.ts';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import { sayThatItFailed } from '#core/services/save.tsx';
import { Reading } from '#core/widgets/Reading.ts';
import { network } from '#platform/network.ts';
import { getOrderPath, type SponsoredAdsType } from '#wire/fees.ts';
import { agreesTo } from '../../orders/sendOrder.tsx';
import { sendPaidRequest } from '../paidRequest.tsx';
import { pickAdPlace } from './pickAdPlace.tsx';

export class AdsWithUsScreenProvider {
  daysCount = 0;
  adText = '';
  companyActivity = '';
  notes = '';
  /** Its picture, or nothing. */
  pickedFiles: PickedFile[] = [];
  place: PickedPlace | undefined;
  acceptTerms = false;
  readonly prices = new Reading(() => SponsoredAdsRepo.instance.getPricesPerDay());
  readonly #ad = new SponsoredAds();
  readonly #close: () => void;

  constructor(
    readonly type: SponsoredAdsType,
    close: () => void,
  ) {
    this.#close = close;
    makeAutoObservable(
      this,
      { type: false, prices: false, pickedFiles: observableRef, place: observableRef },
      { autoBind: true },
    );
  }

  start(): void {
    void this.prices.start();
  }

  /** An opening ad is shown to everybody. */
  get isOnMap(): boolean {
    return this.type !== 'Vip';
  }

  /** Of the others people see the picture alone. */
  get hasText(): boolean {
    return this.type === 'TopMap';
  }

  get phoneNumber(): string {
    return SettingsProvider.instance.appUser?.phoneNumber ?? '';
  }

  /** Absent until a day's price is known. */
  get adsPrice(): number | undefined {
    const pricePerDay = this.prices.value?.[this.type];
    return pricePerDay && pricePerDay * this.daysCount;
  }

  get isNextEnabled(): boolean {
    return (
      this.adsPrice !== undefined &&
      this.daysCount > 0 &&
      (!this.hasText || this.adText.trim() !== '') &&
      (!this.isOnMap || this.place !== undefined) &&
      this.companyActivity.trim() !== '' &&
      this.phoneNumber !== '' &&
      this.pickedFiles.length > 0 &&
      this.acceptTerms
    );
  }

  async setLocation(): Promise<void> {
    const place = await pickAdPlace(this.place);
    if (place) this.showAt(place);
  }

  goNext(): void {
    void sendPaidRequest({
      record: this.#ad,
      store: this.store,
      title: tr('new_ads_done'),
      desc: tr('new_ads_done_message'),
      closeForm: this.#close,
      failed: this.failed,
    });
  }

  private showAt(place: PickedPlace): void {
    this.place = place;
  }

  private async failed(error?: unknown): Promise<void> {
    const price = this.adsPrice ?? 0;
    if (price <= (this.#ad.price ?? price)) sayThatItFailed(error);
    else if (await agreesTo(price)) this.goNext();
  }

  private async store(progress: Progress) {
    const price = this.adsPrice ?? 0;
    const ad = Object.assign(this.#ad, {
      userId: AuthService.instance.signedInUid(),
      sponsoredAdsType: this.type,
      daysCount: this.daysCount,
      price,
      locationName: this.place?.address,
      locationPoint: this.place?.location,
      adText: this.adText.trim(),
      companyActivity: this.companyActivity.trim(),
      phoneNumber: this.phoneNumber.trim(),
      notes: this.notes.trim(),
      pickedImages: this.pickedFiles,
    });
    if (!(await SponsoredAdsRepo.instance.createNewSponsoredAds(ad, progress))) {
      // They may be others by now, and then nothing is stored for the old ones.
      if (!network.isSurelyGone) await this.prices.comeBack();
      return false;
    }
    return {
      // An earlier version may have been taken up, with another price.
      amount: ad.price ?? price,
      itemReference: getOrderPath(ad.id ?? '', 'SponsoredAdsPrice'),
      paymentCase: 'SponsoredAdsPrice' as const,
    };
  }
}
