import { placeAt } from '../maps/placeAt.ts';
import type { Point } from '../maps/places.ts';

type Market = {
  /** Price per square metre in the most expensive place, in riyals. */
  best: number;
  /** The most expensive place. By default the center of the city. */
  at?: Point;
  /** The distance in kilometres at which about a third of the price difference is left. */
  reach?: number;
};

const markets: Record<string, Market> = {
  Riyadh: { best: 8600, at: [24.796, 46.62], reach: 10 },
  Diriyah: { best: 6800 },
  Jeddah: { best: 6900, at: [21.6, 39.115], reach: 9 },
  Makkah: { best: 6200, reach: 6 },
  Madinah: { best: 4600, reach: 5 },
  Khobar: { best: 4700, reach: 7 },
  Dhahran: { best: 3900 },
  Dammam: { best: 3400, reach: 9 },
  Qatif: { best: 2300 },
  Saihat: { best: 2400 },
  'Al Ahsa': { best: 1700 },
  Jubail: { best: 1900 },
  Taif: { best: 1900 },
  Yanbu: { best: 1500 },
  Buraydah: { best: 1500 },
  Unaizah: { best: 1400 },
  Abha: { best: 1900 },
  'Khamis Mushait': { best: 1800 },
  Tabuk: { best: 1300 },
  Hail: { best: 1100 },
  Jazan: { best: 1200 },
  Najran: { best: 1000 },
};
const elsewhere: Market = { best: 800 };

/** The lowest price as a fraction of the highest: for land in the desert without a street. */
const least = 0.22;

/** The current price per square metre of residential land, in riyals. */
export function landPrice(point: Point): number {
  const city = placeAt(point)?.city;
  const { best, at = city?.center ?? point, reach = 6 } = markets[city?.name_en ?? ''] ?? elsewhere;
  const distance = 111.32 * Math.hypot(point[0] - at[0], (point[1] - at[1]) * Math.cos((at[0] / 180) * Math.PI));
  return Math.round((best * (least + (1 - least) * Math.exp(-distance / reach))) / 10) * 10;
}
