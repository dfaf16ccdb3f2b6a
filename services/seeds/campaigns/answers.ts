// The answers that advertisers have given in category forms.

import type { StoredMap } from '#wire/values.ts';
import type { Text } from '../../serverPages/language.ts';
import { allCategories } from '../categories/categories.ts';
import type { SeededRandom } from '../SeededRandom.ts';

type Answer = string | Text;

/** The advertiser's answers by the key of the form field. A chosen option is given by its English text. */
export type Answers = Record<string, Answer | Answer[] | undefined>;

/** Keys of a form field that only matter for search filters. They are not stored with an advertisement. */
const searchKeys = [
  'attribute_search_name',
  'type_in_search',
  'show_in_search',
  'arrange_in_search',
  'is_required_in_search',
  'from_to_textfield',
];

/**
 * Returns the form of a category as it is stored with an advertisement, and the fields that its answers add to the
 * document.
 */
export function fillInForm(
  code: string,
  answers: Answers,
  files: Record<string, StoredMap[]>,
): { pages: StoredMap[]; keys: StoredMap } {
  const keys: StoredMap = {};
  const pages = (allCategories.find((one) => one.code === code)?.form ?? []).map((page) => {
    const fields = (page.attributes as StoredMap[]).map((field): StoredMap => {
      const key = `${field.parametar_key}`;
      const given = [answers[key] ?? []].flat();
      const values = given.map((answer) => storedAnswer(answer, field));
      if (values[0]) keys[key] = values[0].en;
      const stored = Object.entries(field).filter(([name]) => !searchKeys.includes(name));
      return { ...Object.fromEntries(stored), values, files_url: files[key] ?? [] };
    });
    return { ...page, attributes: fields.map((field) => hiddenBehindChild(field, fields)) };
  });
  return { pages, keys };
}

function storedAnswer(answer: Answer, { items }: StoredMap): Text {
  if (typeof answer !== 'string') return answer;
  const item = (items as StoredMap[]).find(({ en }) => en === answer);
  return item ? { ar: `${item.ar}`, en: `${item.en}` } : { ar: answer, en: answer };
}

/** Hides a general answer if there is a more specific one: "Outdoor pool" makes "Pool" redundant. */
function hiddenBehindChild(field: StoredMap, fields: StoredMap[]): StoredMap {
  const isAnswered = ({ values }: StoredMap) => Array.isArray(values) && values.length > 0;
  const child = fields.some((one) => one.is_child && one.related_id === field.related_id && isAnswered(one));
  return field.related_id && !field.is_child && child ? { ...field, is_hidden_in_details: true } : field;
}

const checkboxAnswer = (isOn: boolean) => (isOn ? 'true' : undefined);

/** Answers to questions that are only asked for one category. */
export const answersByCategory: Record<
  string,
  (area: number, price: number, random: SeededRandom, shown: { hasPool: boolean }) => Answers
> = {
  cat_40(area, price, random, { hasPool: hasOutdoorPool }) {
    const bedrooms = random.integer(1, area > 900 ? 5 : 3);
    const hasPool = hasOutdoorPool || random.chance(0.4);
    return {
      rent_type: 'Daily',
      bedrooms: `${bedrooms}`,
      bathrooms: `${bedrooms + random.integer(0, 1)}`,
      guests: `${bedrooms * 4 + random.integer(0, 12)}`,
      view: hasOutdoorPool ? 'Garden' : 'Desert',
      pool: checkboxAnswer(hasPool),
      pool_type: hasOutdoorPool ? 'Outdoor' : hasPool ? 'Indoor, heated' : undefined,
      playground: checkboxAnswer(random.chance(0.6)),
      barbecue: 'true',
      tent: checkboxAnswer(random.chance(0.5)),
      deposit: `${Math.ceil(price / 1000) * 300}`,
    };
  },
  cat_41(area, _, random) {
    const hasParking = random.chance(0.6);
    const floor = random.pick(['Ground', 'First', 'Second', 'Third or higher']);
    return {
      rent_type: 'Monthly',
      rooms: `${Math.max(1, Math.round(area / 28))}`,
      meeting_rooms: area > 120 ? `${random.integer(1, 2)}` : undefined,
      bathrooms: `${area > 150 ? 2 : 1}`,
      floor_no: floor,
      furnished: 'true',
      elevator: checkboxAnswer(floor !== 'Ground'),
      parking: checkboxAnswer(hasParking),
      parking_spaces: hasParking ? `${random.integer(1, 8)}` : undefined,
      bills_included: checkboxAnswer(random.chance(0.4)),
    };
  },
  cat_42(area, price, random) {
    const isRented = random.chance(0.4);
    return {
      frontage: `${Math.max(3, Math.round(Math.sqrt(area) * 0.8))}`,
      activity: random.pick(['Restaurant or café', 'Groceries', 'Clothes', 'Services']),
      mezzanine: checkboxAnswer(random.chance(0.3)),
      rented: checkboxAnswer(isRented),
      yearly_income: isRented ? `${Math.round((price * 0.07) / 1000) * 1000}` : undefined,
      plannedNum: `${random.integer(1100, 3900)}`,
    };
  },
  cat_43: (...shop) => ({ ...answersByCategory.cat_42?.(...shop), rent_type: 'Yearly' }),
};
