import { readFileSync } from 'node:fs';
import type { Plugin } from 'vite';

const mark = new URL('../core/theme/art/logo/large.svg', import.meta.url);
const icon = '/icons/favicon.svg';

/**
 * Makes the page show something before anything else has come: the mark, and the styles that every start needs. The page
 * also asks for the Arabic texts, which the code would ask for once it runs. It holds its icon, for which browsers ask anew
 * with each screen.
 */
export function firstSight(): Plugin {
  return {
    name: 'first-sight',
    transformIndexHtml: {
      order: 'post',
      handler(page, { bundle = {} }) {
        const files = Object.values(bundle);
        const texts = files.find((file) => file.type === 'chunk' && file.facadeModuleId?.endsWith('/texts/ar.ts'));
        const ask = texts ? `<link rel="modulepreload" crossorigin href="/${texts.fileName}">` : '';
        const drawn = readFileSync(new URL(`../public${icon}`, import.meta.url), 'utf8');
        return page
          .replace(icon, () => `data:image/svg+xml,${encodeURIComponent(drawn)}`)
          .replace('<!-- the mark -->', () => readFileSync(mark, 'utf8'))
          .replace(/<link rel="stylesheet"[^>]* href="\/(assets\/start-[^"]+)">/, (link, name) => {
            const styles = bundle[name];
            if (styles?.type !== 'asset') return link;
            // The disabled link is never followed. It tells the screens that need these styles that they are there.
            return `${ask}<style>${styles.source}</style>${link.replace('<link', '<link disabled')}`;
          });
      },
    },
  };
}
