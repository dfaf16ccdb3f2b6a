import type { Plugin } from 'vite';

type Text = { ar: string; en: string };

/**
 * Vite plugin for text files. A file imported with "?ar" or "?en" contains only the texts of that language, so that the
 * app does not load both languages.
 */
export function oneLanguage(): Plugin {
  return {
    name: 'one-language',
    enforce: 'pre',
    transform: {
      filter: { id: /\/texts\/\w+\.json\?(ar|en)$/ },
      handler(file, id) {
        const language = id.endsWith('?ar') ? 'ar' : 'en';
        const texts = Object.entries(JSON.parse(file) as Record<string, Text>);
        const ofOne = Object.fromEntries(texts.map(([key, text]) => [key, text[language]]));
        return { code: `export default ${JSON.stringify(ofOne)}`, moduleType: 'js' };
      },
    },
  };
}
