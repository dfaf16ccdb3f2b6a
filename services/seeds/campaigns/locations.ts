// Chooses the locations of advertised properties: only in residential districts, and more often in expensive ones.

import { placeAt } from '../../maps/placeAt.ts';
import { type City, cities, type District, districts, type Point } from '../../maps/places.ts';
import { landPrice } from '../landPrice.ts';
import type { SeededRandom } from '../SeededRandom.ts';

/** Districts without homes, such as airports. */
const uninhabitedNames =
  /universit|airport|air base|naval|military|\bport\b|industrial|industry|park|medical|energy|city centre|sinaiyah|haram|mashair|petromin|sports|safarat/i;

const inhabited = districts.filter(({ name_en }) => !uninhabitedNames.test(name_en));

export function cityNamed(name: string): City {
  const city = cities.find(({ name_en }) => name_en === name);
  if (!city) throw new RangeError(`There is no city named "${name}".`);
  return city;
}

export function districtNamed(city: string, name: string): District {
  const district = districts.find((one) => one.city === city && one.name_en === name);
  if (!district) throw new RangeError(`There is no district named "${name}" in ${city}.`);
  return district;
}

export function locationIn({ name_en, center }: City, random: SeededRandom): Point {
  const cityDistricts = inhabited.filter(({ city }) => city === name_en);
  if (cityDistricts.length > 0)
    return locationInDistrict(
      random.pickWeighted(cityDistricts, (district) => landPrice(district.center) ** 1.5),
      random,
    );
  // All towns whose districts are unknown have land to the north and east of their center.
  return [center[0] + random.between(0.002, 0.018), center[1] + random.between(0.002, 0.018)];
}

/** Returns a location for property that needs much land: the cheapest of five random ones. */
export function ruralLocationIn(city: City, random: SeededRandom): Point {
  const locations = Array.from({ length: 5 }, () => locationIn(city, random));
  return locations.reduce((cheapest, location) => (landPrice(location) < landPrice(cheapest) ? location : cheapest));
}

export function locationInDistrict(district: District, random: SeededRandom): Point {
  const { center, boundary } = district;
  for (let tries = 0; tries < 20; tries++) {
    const edge = random.pick(boundary);
    const fraction = Math.sqrt(random.next()) * 0.8;
    const location: Point = [
      center[0] + (edge[0] - center[0]) * fraction,
      center[1] + (edge[1] - center[1]) * fraction,
    ];
    if (placeAt(location)?.district === district) return location;
  }
  return center;
}
