import type { Position } from 'geojson';
import { foldName } from './foldName.ts';
import { type Place, placeAt, placeOf } from './placeAt.ts';
import {
  cities,
  country,
  districts,
  type Language,
  landmarks,
  type Named,
  nameOf,
  type Point,
  roads,
} from './places.ts';

/** What an address can name: a city, a district, or a street or landmark in one of them. */
export type Address = Place & { spot?: Named; center: Point };

/** "العليا، الرياض": what an address says, a list of suggestions shows and the search takes back. */
export function addressLine({ spot, district, city, region }: Omit<Address, 'center'>, language: Language): string {
  const parts = spot || district ? [spot ?? district, city] : [city, region];
  const names = parts.map((part) => nameOf(part as Named, language));
  return [...new Set(names)].join(language === 'ar' ? '، ' : ', ');
}

/** The best first: what is called exactly so, then what begins so, then what holds the words anywhere. */
export function findPlaces(text: string): Address[] {
  const typed = foldName(text);
  if (typed.length === 0) return [];
  const found = searchable.filter(
    ({ own, around }) =>
      typed.some((word) => begins(own, word)) && typed.every((word) => begins(own, word) || begins(around, word)),
  );
  const whole = typed.join(' ');
  const rank = ({ titles }: Searchable) =>
    titles.includes(whole) ? 0 : titles.some((title) => title.startsWith(whole)) ? 1 : 2;
  return found.sort((one, other) => rank(one) - rank(other)).map(({ address }) => address);
}

type Searchable = { address: Address; titles: string[]; own: string[]; around: string[] };

const begins = (words: string[], word: string) => words.some((known) => known.startsWith(word));

const inBoth = (place: Named) => [place.name_ar, place.name_en];

function searchableOf(address: Address): Searchable {
  const { spot, district, city, region } = address;
  // Who looks for a region is taken to its cities.
  const own = spot ? [spot] : district ? [district] : [city, region];
  const titles = [...inBoth(spot ?? district ?? city), addressLine(address, 'ar'), addressLine(address, 'en')];
  return {
    address,
    titles: titles.map((title) => foldName(title).join(' ')),
    own: own.flatMap(inBoth).flatMap(foldName),
    around: [city, region, country, ...(district ? [district] : [])].flatMap(inBoth).flatMap(foldName),
  };
}

const midway = (line: Position[]) => line[Math.floor(line.length / 2)];

function spotAt(spot: Named & { city?: string }, [longitude, latitude]: Position = []): Address[] {
  const center = [latitude, longitude] as Point;
  const place = placeAt(center);
  const city = cities.find((city) => city.name_en === spot.city);
  return place ? [{ ...place, ...(city && { city }), spot, center }] : [];
}

/** Of places that fit equally well, the one that more people mean comes first. */
const byPeople = [...cities].sort((one, other) => other.population - one.population);
const searchable = [
  ...[...byPeople, ...byPeople.flatMap((city) => districts.filter((district) => district.city === city.name_en))].map(
    (place) => ({ ...placeOf(place), center: place.center }),
  ),
  ...landmarks.flatMap(({ properties, geometry }) => spotAt(properties, geometry.coordinates)),
  ...roads
    .filter(({ properties }) => properties.class !== 'highway')
    .flatMap(({ properties, geometry }) => spotAt(properties, midway(geometry.coordinates))),
].map(searchableOf);
