import type { Campaign } from '#core/models/Campaign.ts';

/** What people send of a campaign: the lines of the services, what and where it is, and the way to it. */
export function shareText(
  { searchData = {} }: Campaign,
  language: 'ar' | 'en',
  captions: string[],
  link: string,
): string {
  const named = (key: string) => {
    const name = searchData[`${key}_${language}`];
    return typeof name === 'string' && name ? [name] : [];
  };
  const [city] = named('city');
  const region = named('region').map((name) =>
    !city || city === name || /منطقة|region|province/i.test(name) ? name : regionOf[language](name),
  );
  const place = [[...named('category'), ...named('district')].join(' '), ...region].filter(Boolean).join(' , ');
  return [...captions, place, link].filter(Boolean).join('\n');
}

/** Of a home in Jeddah, "مكة المكرمة" alone would be the city. */
const regionOf = { ar: (name: string) => `منطقة ${name}`, en: (name: string) => `${name} Region` };
