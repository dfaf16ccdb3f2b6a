// What people type when they look for a home.

import { oneSpelling } from './oneSpelling.ts';

/** What stands before the name of a place. With the article it is a part of the name: "المدينة" is a city. */
export const kindWords = ['حي', 'مدينة', 'منطقة', 'district', 'city'].map(oneSpelling);

/** What is on offer. The words of a line mean the same. */
const offers = [
  'شقة شقتين شقق flat flats apartment apartments',
  'فيلا فلة فيلتين فلل فيلات villa villas',
  'أرض أرضين أراضي land lands plot plots',
  // A "rest house" is none of these.
  'بيت بيتين بيوت منزل منازل',
  'house houses home homes',
  'دور أدوار طابق storey storeys floor floors',
  'عمارة عمارتين عمارات عمائر building buildings',
  'دوبلكس دبلكس duplex duplexes',
  'استوديو استديو ستوديو studio studios',
  'غرفة غرف room rooms bedroom bedrooms',
  // Whoever wants two of them does not mean one or three.
  'دورين دوران طابقين',
  'غرفتين غرفتان غرفتا',
  'شاليه شاليهات chalet chalets',
  'استراحة استراحتين استراحات resthouse resthouses',
  'مزرعة مزرعتين مزارع farm farms',
  'قصر قصرين قصور palace palaces',
  'مجمع مجمعات compound compounds',
  'مكتب مكتبين مكاتب office offices',
  'محل محلين محلات shop shops',
  'معرض معرضين معارض showroom showrooms',
  'مستودع مستودعين مستودعات warehouse warehouses',
  'محطة محطتين محطات station stations',
  'فندق فنادق hotel hotels',
  'حديقة حديقتين حدائق garden gardens',
  'مسبح مسابح pool pools',
  'مصعد مصاعد lift lifts elevator elevators',
  'مفروش مفروشة أثاث furnished furniture',
  'إيجار للإيجار rent rental',
  'بيع للبيع شراء sale buy',
  'عقار عقارات عقاري عقارية property properties',
].map((line) => oneSpelling(line).split(' '));

const sameOffers = new Map(offers.flatMap((words) => words.map((word) => [word, words])));

/** All words for what this one offers, none if it offers nothing: like `word`, in the spelling for comparing. */
export const sameOffer = (word: string): string[] | undefined => sameOffers.get(word);
