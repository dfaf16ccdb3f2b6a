// Ratings of districts by residents, and the land prices of past years.

import type { StoredMap } from '#wire/values.ts';
import { placeOf } from '../maps/placeAt.ts';
import { districts as allDistricts, country, type District } from '../maps/places.ts';
import { landPrice } from './landPrice.ts';
import type { Seed, SeedContext } from './Seed.ts';
import { SeededRandom } from './SeededRandom.ts';

/** Number of ratings for each district, by city. All other districts have no document until a user rates them. */
const ratingCounts: Record<string, Record<string, number>> = {
  Riyadh: {
    'Al Narjis': 45,
    'Al Arid': 0,
    'Al Yasmin': 12,
    'Al Malqa': 14,
    'Al Sahafah': 8,
    Hittin: 9,
    'Al Aqiq': 7,
    Qurtubah: 8,
    'Al Munsiyah': 6,
    'Ar Rabi': 5,
    'An Nada': 4,
    'Al Muruj': 0,
    'Al Olaya': 9,
    'As Sulimaniyah': 5,
    'Ar Rawdah': 6,
    'Al Malaz': 0,
  },
  Jeddah: {
    'Ash Shati': 8,
    'Al Marwah': 6,
    'As Salamah': 7,
    'Al Hamdaniyah': 5,
    'Al Basatin': 0,
    'Abhur Ash Shamaliyah': 4,
  },
  Makkah: { 'Al Awali': 7, 'Ash Shawqiyah': 5, 'An Naseem': 0 },
  Madinah: { Shuran: 6, 'Al Aziziyah': 4 },
  Dammam: { 'Ash Shati Ash Sharqi': 6, 'Al Faisaliyah': 5, 'An Nur': 0 },
  Khobar: { 'Al Aqrabiyah': 6, 'Al Hizam Adh Dhahabi': 4 },
  Buraydah: { 'Ar Rayyan': 5 },
  Tabuk: { 'Al Muruj': 4 },
  Abha: { 'Al Muwazzafin': 4 },
  Taif: { Shihar: 4 },
  'Khamis Mushait': { 'Al Musa': 0 },
  'Al Ahsa': { 'Al Mazruiyah': 3 },
  Hail: { 'An Naqrah': 0 },
};

/** Comments on each topic, for good and for bad ratings. */
const remarks: Record<string, { good: string[]; bad: string[] }> = {
  electricity_water: {
    good: [
      'الكهرباء والماء لم ينقطعا منذ سكنّا قبل ثلاث سنوات.',
      'لا انقطاعات، والعدادات جديدة.',
      'We have never had a power or water cut here.',
      'حتى في أغسطس لم نشعر بانقطاع.',
    ],
    bad: [
      'ضغط الماء يضعف في الصيف، والخزان الكبير ضروري.',
      'Some streets still get their water by tanker.',
      'انقطعت الكهرباء مرتين هذا الصيف.',
      'الصرف لم يكتمل في الجزء الشمالي من الحي.',
    ],
  },
  internet: {
    good: [
      'الألياف وصلت كل البيوت، والسرعة ممتازة.',
      'There is fibre everywhere. I work from home without any problems.',
      'تغطية الجوال قوية حتى داخل القبو.',
      'ركّبنا الألياف في يوم واحد.',
    ],
    bad: [
      'الألياف لم تصل شارعنا بعد.',
      'الجوال ضعيف داخل البيت.',
      'The internet is slow in the evenings.',
      'شركة واحدة فقط تقدّم الألياف هنا.',
    ],
  },
  street: {
    good: [
      'شوارع واسعة ومضاءة، والمشي فيها مساءً متعة.',
      'الحدائق قريبة والأرصفة مرتبة.',
      'Quiet streets, and two parks around the corner.',
      'الخروج إلى الطريق الدائري يأخذ دقيقتين.',
    ],
    bad: [
      'حفريات منذ أشهر، والدخول وقت الذروة متعب.',
      'المواقف قليلة قرب المحلات.',
      'Getting out of the district in the morning is slow.',
      'بعض الشوارع بلا إنارة حتى الآن.',
    ],
  },
  medical: {
    good: [
      'المركز الصحي على بعد خمس دقائق، ومستشفى كبير قريب.',
      'صيدليات تعمل طوال الليل.',
      'There is a clinic on every other street.',
      'عيادة أسنان وعيادة أطفال في الشارع نفسه.',
    ],
    bad: [
      'أقرب مستشفى بعيد، والمركز الصحي مزدحم.',
      'ينقصه مركز صحي.',
      'The nearest hospital is half an hour away.',
      'الصيدليات تغلق باكرًا.',
    ],
  },
  educational: {
    good: [
      'مدارس حكومية وأهلية كثيرة، وأولادي يذهبون مشيًا.',
      'Good schools within walking distance.',
      'روضة ممتازة قرب المسجد الكبير.',
      'وجدنا مقاعد لثلاثة أولاد في مدرسة واحدة.',
    ],
    bad: [
      'المدارس قليلة مقارنة بعدد السكان.',
      'لا توجد ثانوية للبنات داخل الحي.',
      'The schools are full, so apply early.',
      'الازدحام أمام المدارس كل صباح.',
    ],
  },
};

const halfYears = 8;

export const districts: Seed = {
  name: 'districts',
  async documents({ daysAgo }) {
    const random = new SeededRandom(20);
    const documents: Record<string, StoredMap> = {};
    for (const [city, counts] of Object.entries(ratingCounts))
      for (const [name, ratings] of Object.entries(counts)) {
        const district = allDistricts.find((one) => one.city === city && one.name_en === name) as District;
        const path = `districts_v2/${`${city}${name}`.toLowerCase().replace(/[^a-z]/g, '')}`;
        const { region } = placeOf(district);
        documents[path] = {
          district_ar: district.name_ar,
          district_en: district.name_en,
          region_ar: region.name_ar,
          region_en: region.name_en,
          country_ar: country.name_ar,
          country_en: country.name_en,
          rating: 0,
          average_prices: null,
          properties_avg_rating: { electricity_water: 0, internet: 0, streets: 0, medical: 0, educational: 0 },
        };
        for (const [id, price] of pricesOf(district, daysAgo(0).toDate(), random))
          documents[`${path}/years_halfs/${id}`] = { average_meter_price: price };
        for (const [n, rating] of ratingsOf(ratings, random, daysAgo).entries())
          documents[`${path}/ratings/rating${n + 1}`] = { ...rating, id: `rating${n + 1}` };
      }
    return documents;
  },
};

/** Returns land prices for each half-year up to the current one. They mostly rise, with an occasional dip. */
function pricesOf(district: District, today: Date, random: SeededRandom): [id: string, price: number][] {
  let price = landPrice(district.center);
  const latest = today.getFullYear() * 2 + Math.floor(today.getMonth() / 6);
  return Array.from({ length: halfYears }, (_, back) => {
    const half = latest - back;
    const now = Math.round(price * 4) / 4;
    price /= random.chance(0.25) ? random.between(0.95, 0.995) : random.between(1.01, 1.07);
    return [`${Math.floor(half / 2)}_${(half % 2) + 1}`, now];
  });
}

function ratingsOf(count: number, random: SeededRandom, daysAgo: SeedContext['daysAgo']): StoredMap[] {
  const topics = Object.keys(remarks);
  const averages = topics.map(() => random.between(2.8, 4.8));
  const usedRemarks = new Set(['']);
  return Array.from({ length: count }, (_, n) => {
    const stars = averages.map((usual) =>
      Math.min(5, Math.max(1, Math.round((usual + random.between(-1, 1)) * 2) / 2)),
    );
    // No comment appears twice. Some residents only give stars.
    const remark = pickRemark(topics, stars, random);
    const content = usedRemarks.has(remark) ? '' : remark;
    usedRemarks.add(content);
    return {
      reviewer_user_id: `resident${n + 1}`,
      auto_avg_rating: stars.reduce((sum, one) => sum + one, 0) / stars.length,
      ...Object.fromEntries(topics.map((topic, place) => [`${topic}_rating`, stars[place] ?? 0])),
      rating_content: content,
      date_time: daysAgo(2.4 + n * 9.3 + random.between(0, 8)),
    };
  });
}

function pickRemark(topics: string[], stars: number[], random: SeededRandom): string {
  const remarkable = topics.flatMap((topic, place) => {
    const [given = 0, { good, bad } = { good: [], bad: [] }] = [stars[place], remarks[topic]];
    if (given >= 4) return [good];
    return given <= 2.5 ? [bad] : [];
  });
  return remarkable.length > 0 ? random.pick(random.pick(remarkable)) : '';
}
