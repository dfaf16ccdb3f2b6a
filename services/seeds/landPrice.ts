import { placeAt } from '../maps/placeAt.ts';
import type { Point } from '../maps/places.ts';

type Market = {
  /** Price per square metre in the most expensive place, in riyals. */
  maxPrice: number;
  /** The most expensive place. By default the center of the city. */
  bestLocation?: Point;
  /**
   * How fast the price falls with the distance: after this many kilometres, about a third of the difference between the
   * highest and the lowest price is left.
   */
  falloffKm?: number;
};

const markets: Record<string, Market> = {
  Riyadh: { maxPrice: 8600, bestLocation: [24.796, 46.62], falloffKm: 10 },
  Diriyah: { maxPrice: 6800 },
  Jeddah: { maxPrice: 6900, bestLocation: [21.6, 39.115], falloffKm: 9 },
  Makkah: { maxPrice: 6200, falloffKm: 6 },
  Madinah: { maxPrice: 4600, falloffKm: 5 },
  Khobar: { maxPrice: 4700, falloffKm: 7 },
  Dhahran: { maxPrice: 3900 },
  Dammam: { maxPrice: 3400, falloffKm: 9 },
  Qatif: { maxPrice: 2300 },
  Saihat: { maxPrice: 2400 },
  'Al Ahsa': { maxPrice: 1700 },
  Jubail: { maxPrice: 1900 },
  Taif: { maxPrice: 1900 },
  Yanbu: { maxPrice: 1500 },
  Buraydah: { maxPrice: 1500 },
  Unaizah: { maxPrice: 1400 },
  Abha: { maxPrice: 1900 },
  'Khamis Mushait': { maxPrice: 1800 },
  Tabuk: { maxPrice: 1300 },
  Hail: { maxPrice: 1100 },
  Jazan: { maxPrice: 1200 },
  Najran: { maxPrice: 1000 },
};
const defaultMarket: Market = { maxPrice: 800 };

/** The lowest price, for land in the desert without a street, as a fraction of the highest one. */
const minPriceRatio = 0.22;

/** Returns the current price per square metre of residential land, in riyals. */
export function landPrice(point: Point): number {
  const city = placeAt(point)?.city;
  const {
    maxPrice,
    bestLocation = city?.center ?? point,
    falloffKm = 6,
  } = markets[city?.name_en ?? ''] ?? defaultMarket;
  const distance =
    111.32 *
    Math.hypot(point[0] - bestLocation[0], (point[1] - bestLocation[1]) * Math.cos((bestLocation[0] / 180) * Math.PI));
  return Math.round((maxPrice * (minPriceRatio + (1 - minPriceRatio) * Math.exp(-distance / falloffKm))) / 10) * 10;
}
