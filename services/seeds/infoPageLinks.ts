import type { StoredMap } from '#wire/values.ts';
import { infoPagePath, infoPages as pages } from '../infoPages/infoPages.tsx';
import type { Seed } from './Seed.ts';

/** The URLs of the legal and help pages, and of the picture with all services. */
export const infoPageLinks: Seed = {
  name: 'papers',
  async documents({ picture }) {
    const documents: Record<string, StoredMap> = {
      'pdfs/services_directory': {
        key: 'services_directory',
        url: await picture('papers/services-ar.png'),
        url_en: await picture('papers/services-en.png'),
        name_ar: 'دليل الخدمات',
        name_en: 'Services directory',
      },
    };
    for (const [key, { title }] of Object.entries(pages))
      documents[`pdfs/${key}`] = {
        key,
        url: infoPagePath(key, 'ar'),
        url_en: infoPagePath(key, 'en'),
        name_ar: title.ar,
        name_en: title.en,
      };
    return documents;
  },
};
