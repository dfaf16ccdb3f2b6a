import { makeAutoObservable, observableRef } from 'mobx';
import { AuthService } from '#core/data/AuthService.ts';
import type { OnProgress } from '#core/data/progress.ts';
import { tr } from '#core/localization/tr.ts';
import type { PickedFile } from '#core/models/PickedFile.ts';
import { SponsoredAds } from '#core/models/SponsoredAds.ts';
import { SponsoredAdsRepo } from '#core/repositories/SponsoredAdsRepo.ts';
import type { PickedPlace } from '#core/screens/location/PlacePickerProvider.ts';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import { showSaveError } from '#core/services/save.tsx';
import { AsyncData } from '#core/widgets/AsyncData.ts';
import { network } from '#platform/network.ts';
import { getOrderPath, type SponsoredAdsType } from '#wire/fees.ts';
import { confirmRaisedPrice } from '../../orders/sendOrder.tsx';
import { sendPaidRequest } from '../sendPaidRequest.tsx';
import { pickAdPlace } from './pickAdPlace.tsx';

export class AdsWithUsScreenProvider {
  daysCount = 0;
  adText = '';
  companyActivity = '';
  notes = '';
  /** The picture of the ad. At most one file. */
  pickedFiles: PickedFile[] = [];
  place: PickedPlace | undefined;
  acceptTerms = false;
  readonly prices = new AsyncData(() => SponsoredAdsRepo.instance.getPricesPerDay());
  readonly record = new SponsoredAds();
  readonly #close: () => void;

  constructor(
    readonly type: SponsoredAdsType,
    close: () => void,
  ) {
    this.#close = close;
    makeAutoObservable(
      this,
      { type: false, prices: false, record: false, pickedFiles: observableRef, place: observableRef },
      { autoBind: true },
    );
  }

  start(): void {
    void this.prices.start();
  }

  /** Whether the ad needs a location. `Vip` ads have none, because all users see them when they open the app. */
  get hasLocation(): boolean {
    return this.type !== 'Vip';
  }

  /** Only `TopMap` ads have a text. All others show only a picture. */
  get hasText(): boolean {
    return this.type === 'TopMap';
  }

  get phoneNumber(): string {
    return SettingsProvider.instance.appUser?.phoneNumber ?? '';
  }

  /** Total price. Absent until the price per day is loaded. */
  get adsPrice(): number | undefined {
    const pricePerDay = this.prices.value?.[this.type];
    return pricePerDay && pricePerDay * this.daysCount;
  }

  get isNextEnabled(): boolean {
    return (
      this.adsPrice !== undefined &&
      this.daysCount > 0 &&
      (!this.hasText || this.adText.trim() !== '') &&
      (!this.hasLocation || this.place !== undefined) &&
      this.companyActivity.trim() !== '' &&
      this.phoneNumber !== '' &&
      this.pickedFiles.length > 0 &&
      this.acceptTerms
    );
  }

  async setLocation(): Promise<void> {
    const place = await pickAdPlace(this.place);
    if (place) this.setPlace(place);
  }

  goNext(): void {
    void sendPaidRequest({
      record: this.record,
      store: this.store,
      title: tr('new_ads_done'),
      desc: tr('new_ads_done_message'),
      closeForm: this.#close,
      onFailed: this.handleFailure,
    });
  }

  private setPlace(place: PickedPlace): void {
    this.place = place;
  }

  private async handleFailure(error?: unknown): Promise<void> {
    const price = this.adsPrice ?? 0;
    if (price <= (this.record.price ?? price)) showSaveError(error);
    else if (await confirmRaisedPrice(price)) this.goNext();
  }

  private async store(progress: OnProgress) {
    const price = this.adsPrice ?? 0;
    const ad = Object.assign(this.record, {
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
      // The order may have been refused because the prices have changed, so reload them.
      if (!network.isOffline) await this.prices.reload();
      return false;
    }
    return {
      // If an earlier attempt has already stored the order, the price of that attempt applies.
      amount: ad.price ?? price,
      itemReference: getOrderPath(ad.id ?? '', 'SponsoredAdsPrice'),
      paymentCase: 'SponsoredAdsPrice' as const,
    };
  }
}
