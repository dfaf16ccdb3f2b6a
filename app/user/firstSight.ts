import { readFileSync } from 'node:fs';
import type { Plugin } from 'vite';

const mark = new URL('../core/theme/art/logo/large.svg', import.meta.url);
const icon = '/icons/favicon.svg';

/**
 * Inlines into `index.html` what the first paint needs: the logo, and the styles of the start bundle. Also inlines the
 * favicon, which browsers would request again for every screen, and preloads the Arabic texts, which would otherwise be
 * requested only once the code runs.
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
            // Browsers do not load a disabled link. Lazily loaded screens find it and do not load these styles again.
            return `${ask}<style>${styles.source}</style>${link.replace('<link', '<link disabled')}`;
          });
      },
    },
  };
}
