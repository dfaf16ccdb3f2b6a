import type { Seed } from './Seed.ts';

export const coupons: Seed = {
  name: 'coupons',
  async documents() {
    return {
      'coupons/VORLEN10': { coupon_type: 'percentage', coupon_amount: 10 },
      'coupons/WELCOME50': { coupon_type: 'fixed', coupon_amount: 50 },
      'coupons/FREE100': { coupon_type: 'percentage', coupon_amount: 100 },
    };
  },
};
