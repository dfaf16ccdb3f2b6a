import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { discountOf, roundedSum } from '#wire/sums.ts';
import type { Coupon } from '../../models/Coupon.ts';
import type { PaymentCase } from '../../models/PaymentCase.ts';
import { ApiFunctions } from '../../services/ApiFunctions.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';

/** What is to be paid, and for what. */
export interface Fee {
  /** In riyals, before any discount. */
  amount: number;
  /** The path of the paid item: `getOrderPath`. */
  itemReference: string;
  paymentCase: PaymentCase;
  /** The number that people know the item by, where it has one. */
  itemNumber?: string | undefined;
  /** Is added once a coupon applies. */
  tax?: number | undefined;
}

export type PaymentWay = 'bank_transfer' | 'credit_card';

export class EntryPaymentScreenProvider {
  way: PaymentWay | undefined;
  code = '';
  coupon: Coupon | undefined;
  isCheckingCode = false;
  private checks = 0;

  constructor(readonly fee: Fee) {
    makeAutoObservable<this, 'checks'>(this, { fee: false, coupon: observableRef, checks: false }, { autoBind: true });
  }

  get tax(): number {
    return this.fee.tax ?? 0;
  }

  get discount(): number | undefined {
    const { coupon, fee } = this;
    return coupon && discountOf({ type: coupon.couponType, amount: coupon.couponAmount }, fee.amount);
  }

  /** What is left to pay. */
  get finalAmount(): number {
    const { discount, fee, tax } = this;
    return roundedSum(discount === undefined ? fee.amount : Math.max(0, fee.amount - discount + tax));
  }

  choose(way: PaymentWay): void {
    this.way = way;
  }

  typeCode(code: string): void {
    this.code = code;
  }

  /** The present coupon ends with the check, whatever comes of it. An answer to an older check is dropped. */
  async checkCode(): Promise<void> {
    const couponCode = this.code.trim();
    if (!couponCode) return;
    const check = ++this.checks;
    this.isCheckingCode = true;
    this.coupon = undefined;
    let coupon: Coupon | undefined;
    let failure: unknown;
    try {
      coupon = await ApiFunctions.instance.getCouponDiscount(couponCode);
    } catch (error) {
      failure = error;
    }
    if (check !== this.checks) return;
    runInAction(() => {
      this.isCheckingCode = false;
      this.coupon = coupon;
    });
    if (failure) FeedbackService.instance.showFailure(failure);
    else if (!coupon)
      FeedbackService.instance.showErrorRawSnackBar({ title: 'coupon_not_valid', durationInSecond: 1.5 });
  }

  dispose(): void {
    this.checks++;
  }
}
