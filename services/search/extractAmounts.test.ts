import { expect, test } from 'vitest';
import { normalizeText } from '../normalizeText.ts';
import { extractAmounts, type NumberRange } from './extractAmounts.ts';
import { parseProperty } from './parseProperty.ts';

const fieldNames: Record<string, string> = {
  'more_details.floor_no': 'floor',
  'more_details.street_wide': 'street',
  districtPrice: 'metre',
};

/** Formats amounts: "price 0-30000~ or area 25-35; bedrooms 3". "~" stands for `isApproximate`. */
const formatAmounts = (amounts: NumberRange[][]) =>
  amounts
    .map((ranges) =>
      ranges
        .map(({ key, min, max, isApproximate }) => {
          const to = max === Number.MAX_SAFE_INTEGER ? '' : Math.round(max);
          return `${fieldNames[key] ?? key} ${min === max ? min : `${Math.round(min)}-${to}`}${isApproximate ? '~' : ''}`;
        })
        .join(' or '),
    )
    .join('; ');

const cases: Record<string, string> = {
  'bedrooms 3':
    '3 غرف, 3غ, على شارع 3 غرف, ٣ غرف نوم, ثلاث غرف وصالة, 3 bedrooms, 3-bedroom, 3bhk, 3 br, three rooms, شقة الدور 2 فيها 3 غرف, 3 beds',
  'bedrooms 2': 'غرفتين وصالة, غرفتين ومطبخ وحمام, شقة بغرفتين, two room flat',
  'bedrooms 1': 'غرفة وصالة, غرفه و صاله, غرفة واحدة, غرفة نوم, one bedroom, 1 bed',
  'bedrooms 3; bathrooms 2':
    '3 غرف 2 حمام, ثلاث غرف وحمامين, 3 bed 2 bath, 3 bedrooms and two bathrooms, ٣ غرف و ٢ دورات',
  'bedrooms 1-2': 'غرفة او غرفتين, غرفة ولا غرفتين, one or two bedrooms',
  'bedrooms 3-4':
    '3 ولا 4 غرف, 3-4 غرف, 3 او 4 غرف, 3 و 4 غرف, من 3 الى 4 غرف, 3 to 4 bedrooms, 3 غرف او 4, 3 غرف الى 4 غرف, ثلاث او اربع غرف',
  'bedrooms 4-':
    '4 غرف او اكثر, 4 غرف على الاقل, على الاقل 4 غرف, اقل شي 4 غرف, لا تقل عن 4 غرف, 4+ bedrooms, 4 or more bedrooms, at least 4 rooms, 4 غرف فاكثر, 4 غرف فما فوق, min 4 bed',
  'price 0-30000~':
    '30 الف, 30 000 ريال, ٣٠ ألف, 30الف, ب30 الف, بـ ٣٠ الف, ثلاثين الف, ب ٣٠, بثلاثين, ابو ثلاثين, 30k, 30 K, 30,000 SAR, 30000 ريال, 30 الف ر.س, ٣٠٬٠٠٠ ريال, sar 30,000, 30 thousand, بحدود الثلاثين, حوالي 30 الف, ب 30 alf, 30 الف سنوي, 30 الف كاش, budget 30k, سعرها 30 الف',
  'price 0-30000':
    'تحت 30 الف, اقل من 30 الف, اقصى شي 30 الف, ما تكون اكثر من 30 الف, ما ابيها فوق 30 الف, مهوب فوق 30 الف, لا يزيد عن 30 الف, ما تتعدى ٣٠ الف, ما يتعدى الثلاثين, لين 30, حدي 30 الف, حد اقصى 30 الف, 30 الف كحد اقصى, up to 30k, under 30k, under 30, 30k max, max 30k, 30k or less, no more than 30k, not more than 30k, less than 30k, حتى 30 الف, لحد 30',
  'price 0-1200000~':
    'مليون و200 الف, مليون و 200, مليون وميتين الف, مليون وميتين, 1.2 مليون, 1.2m, 1.2 M, 1,2 مليون, 1.200.000 ريال, 1 million 200 thousand, 1.2 million, 1.200 million',
  'price 0-1500000~':
    'فيلا 1.5, مليون ونص, مليون ونصف, بمليون ونص, المليون والنص, بمليون والنصف, مليون و خمسمية الف, 1.5 million, a million and a half, مليون وخمسمية, one and a half million',
  'price 0-500000~': 'نص مليون, خمسمية الف, خمسميه الف, half a million, five hundred thousand, ٥٠٠ ألف, 500 الف ريال',
  'price 0-125000~': 'مية وخمسة وعشرين الف, 125 الف',
  'price 0-2000000~': 'مليونين, مليونان, 2 مليون, 2م, 2mln, بحدود المليونين, 2m, ميزانيتي 2, على شارع 2 مليون',
  'price 0-2500~': 'الفين وخمسمية, الفين و 500, 2.5 الف',
  'price 1000000-':
    'فوق مليون, اكثر من مليون, over a million, من مليون, above 1m, مليون وفوق, more than 1 million, from 1m, مليون او اكثر',
  'price 30000-40000':
    'من 30 الى 40 الف, بين 30 و 40 الف, بين ٣٠ و ٤٠, 30-40 الف, 30 - 40k, 30k-40k, 30k to 40k, between 30k and 40k, between 30 and 40k, من 30 ل 40, من 30 الف لين 40, 30 الف او 40 الف, من 30 الف الى 40 الف',
  'price 800000-1000000': 'من 800 الف الى مليون, من 800 الى مليون, 800k-1m, 800k to 1 million, بين 800 الف ومليون',
  'price 1000000-2000000': 'من مليون الى مليونين, من 1 الى 2 مليون, من مليون الى 2, 1 to 2 million',
  'price 1000000-1500000': 'بين مليون ومليون ونص, من مليون الى مليون ونص, من مليون الى مليون و 500 الف',
  'price 0-30000~; bedrooms 3': '30 الف و 3 غرف, 30k 3 rooms, ب 30 الف ثلاث غرف',
  'bedrooms 3; price 0-30000': '3 غرف تحت 30 الف, 3 غرف وتحت 30, 3 غرف حدي 30, 3 rooms under 30k',
  'price 0-1000000~; bedrooms 3': 'مليون 3 غرف, مليون و 3 غرف, مليون وثلاث غرف',
  'area 255-345':
    '300 متر, 300م, ٣٠٠ م٢, 300 m², 300 sqm, مساحة 300, مساحه ٣٠٠ متر, 300 متر مربع, 15x20, 15 في 20, ١٥×٢٠, 15*20 متر, 15 م × 20 م, area 300, three hundred sqm, بيت مساحة الأرض 300, فيلا على ارض 300 متر, villa land area 300',
  'area 0-300': 'تحت 300 متر, up to 300 sqm, ما تزيد عن 300 متر',
  'area 69-93': '9x9 م',
  'area 300-':
    'فوق 300 متر, اكبر من 300, larger than 300, 300 متر واكثر, 300+ sqm, at least 300 sqm, 300 م فما فوق, 300 sqm min, لا تقل عن 300 متر',
  'area 300-400': '300-400 متر, من 300 الى 400 متر, 300 to 400 sqm, بين 300 و 400 متر, من 300 متر الى 400 متر',
  'area 0-400; area 300-': 'لا تزيد عن 400 متر ولا تقل عن 300 متر',
  'area 850-1150': 'الف متر, 1000 متر, 1,000 sqm',
  'street 15-20': 'شارعين 15 و 20, شارع 20 و 15, شارع 15 الى 20',
  'street 20': 'شارع 20, شارع 20 متر, على شارع عرض 20, شارع عرضه 20 م, 20m street, street 20m, 20 m wide street',
  'area 510-690; street 20': '600 متر شارع 20, 600 م على شارع ٢٠',
  'floor 2': 'شقة الدور الثاني, دور ثاني, الطابق الثاني, second floor, 2nd floor',
  'floor 0-1': 'الدور الأرضي أو الأول, ground or first floor',
  'floor 1-2': 'شقة الدور الاول او الثاني, دور اول ولا ثاني',
  'metre 0-5000':
    'سعر المتر 5000, المتر بـ 5000, المتر ب خمسة الاف, 5000 للمتر, 5000 ريال للمتر, 5000 per sqm, 5000 sar/sqm, 5,000 SAR per metre',
  'metre 1000-1500': 'سعر المتر من 1000 الى 1500, 1000-1500 للمتر',
  'guests 20-2000': '20 شخص, for 20 people, ل20 شخص, لعشرين شخص, up to 20 guests, sleeps 20',
  'income 300000-': 'دخلها فوق 300 الف',
  'price 0-450~ or price 225000-450000~': 'ب 450, سعر 450, for 450',
  '': '2 nights, 3 شهور, شهرين, لمدة 6 أشهر, كل 6 شهور, weekend, عمرها من 20 الى 30 سنة, 10 دقائق من الجامعة, 100% جديدة, شارع الستين, حي العشرين, 0501234567, الدور 2, غرفة, فيلا دورين, 4 دفعات, 25 km from, 3 شقق, عمارة 12 شقة, صالتين, ground floor, +966501234567',
};

test('parses numbers with their units and limits, as people write them', () => {
  const failures = Object.entries(cases).flatMap(([expected, texts]) =>
    texts.split(', ').flatMap((text) => {
      const actual = formatAmounts(extractAmounts(normalizeText(text)).amounts);
      return actual === expected ? [] : `${text}: ${actual}   [${expected}]`;
    }),
  );
  expect(failures).toEqual([]);
});

test('chooses the meaning of a number without a unit that makes sense for the kind of property', () => {
  const meanings = {
    'أرض 9000': 'area 7650-10350',
    'أرض 12000': 'price 0-12000~ or area 10200-13800',
    'أرض تحت 400': 'area 0-400',
    'أرض تحت 4000': 'area 0-4000',
    'land under 50000': 'price 0-50000',
    'land over 50000': 'area 50000-',
    'land price under 500': 'price 0-500 or price 0-500000',
    'ارض بسعر اقل من 500': 'price 0-500 or price 0-500000',
    'شاليه تحت 500': 'price 0-500',
    'شاليه فوق 500': 'price 500-',
    'شاليه للبيع فوق 500': 'area 500- or price 500000-',
    'villa under 800': 'price 0-800 or price 0-800000',
    'villa over 800': 'area 800- or price 800000-',
    'villa for 10 people': 'guests 10-1000',
  };
  for (const [text, expected] of Object.entries(meanings))
    expect(formatAmounts(parseProperty(normalizeText(text), false).amounts), text).toBe(expected);
});

test('keeps words that do not belong to a number in the rest of the text', () => {
  const rests = {
    'شقة 3 غرف ب 30 الف بالسنه': 'شقه بالسنه',
    'شقة 1500 بالشهر 3 غرف': 'شقه بالشهر',
    'room for 900 in jeddah': 'room in jeddah',
    'flat 25,000 SAR/year': 'flat per year',
    'chalet 2 nights under 1,500 riyals': 'chalet nights',
    'شارع الستين وصالة': 'شارع الستين وصاله',
    'villa with 5 rooms or more near sha8a': 'villa with near sha8a',
    'شقة للتواصل 055 555 5555': 'شقه للتواصل',
    uo2n8fz4m: 'uo2n8fz4m',
  };
  for (const [text, rest] of Object.entries(rests))
    expect(extractAmounts(normalizeText(text)).rest.trim().replace(/ +/g, ' ')).toBe(rest);
});
