// Chooses the locations of advertised properties: only in residential districts, and more often in expensive ones.

import { placeAt } from '../../maps/placeAt.ts';
import { type City, cities, type District, districts, type Point } from '../../maps/places.ts';
import type { Chance } from '../Chance.ts';
import { landPrice } from '../landPrice.ts';

/** Districts without homes, such as airports. */
const notForHomes =
  /universit|airport|air base|naval|military|\bport\b|industrial|industry|park|medical|energy|city centre|sinaiyah|haram|mashair|petromin|sports|safarat/i;

const inhabited = districts.filter(({ name_en }) => !notForHomes.test(name_en));

export function cityNamed(name: string): City {
  const city = cities.find(({ name_en }) => name_en === name);
  if (!city) throw new RangeError(`There is no city ${name}.`);
  return city;
}

export function districtNamed(city: string, name: string): District {
  const district = districts.find((one) => one.city === city && one.name_en === name);
  if (!district) throw new RangeError(`There is no district ${name} in ${city}.`);
  return district;
}

export function spotIn({ name_en, center }: City, chance: Chance): Point {
  const its = inhabited.filter(({ city }) => city === name_en);
  if (its.length > 0)
    return spotInDistrict(
      chance.weighted(its, (district) => landPrice(district.center) ** 1.5),
      chance,
    );
  // All towns whose districts are unknown have land to the north and east of their center.
  return [center[0] + chance.between(0.002, 0.018), center[1] + chance.between(0.002, 0.018)];
}

/** For property that needs much land: the cheapest of five places. */
export function spotOutside(city: City, chance: Chance): Point {
  const spots = Array.from({ length: 5 }, () => spotIn(city, chance));
  return spots.reduce((cheapest, spot) => (landPrice(spot) < landPrice(cheapest) ? spot : cheapest));
}

export function spotInDistrict(district: District, chance: Chance): Point {
  const { center, boundary } = district;
  for (let tries = 0; tries < 20; tries++) {
    const edge = chance.oneOf(boundary);
    const way = Math.sqrt(chance.next()) * 0.8;
    const spot: Point = [center[0] + (edge[0] - center[0]) * way, center[1] + (edge[1] - center[1]) * way];
    if (placeAt(spot)?.district === district) return spot;
  }
  return center;
}
