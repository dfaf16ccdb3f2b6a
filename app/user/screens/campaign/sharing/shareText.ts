import type { Campaign } from '#core/models/Campaign.ts';

/**
 * Returns the text for sharing an advertisement: the first lines (`captions`, such as hashtags), the category, the
 * location and the link.
 */
export function shareText(
  { searchData = {} }: Campaign,
  language: 'ar' | 'en',
  captions: string[],
  link: string,
): string {
  const namesFor = (key: string) => {
    const name = searchData[`${key}_${language}`];
    return typeof name === 'string' && name ? [name] : [];
  };
  const [city] = namesFor('city');
  const isUnambiguous = (name: string) => !city || city === name || /منطقة|region|province/i.test(name);
  const region = namesFor('region').map((name) => (isUnambiguous(name) ? name : regionLabels[language](name)));
  const place = [[...namesFor('category'), ...namesFor('district')].join(' '), ...region].filter(Boolean).join(' , ');
  return [...captions, place, link].filter(Boolean).join('\n');
}

/** Adds the word "region" to a name, because some regions have the name of a city, such as Mecca ("مكة المكرمة"). */
const regionLabels = { ar: (name: string) => `منطقة ${name}`, en: (name: string) => `${name} Region` };
