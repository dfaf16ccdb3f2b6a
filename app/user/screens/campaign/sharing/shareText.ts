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
  const place = [[...named('category'), ...named('district')].join(' '), ...named('region')]
    .filter(Boolean)
    .join(' , ');
  return [...captions, place, link].filter(Boolean).join('\n');
}
