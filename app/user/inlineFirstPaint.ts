import { readFileSync } from 'node:fs';
import type { Plugin } from 'vite';

const logoFile = new URL('../core/theme/art/logo/large.svg', import.meta.url);
const faviconPath = '/icons/favicon.svg';

/**
 * Inlines into `index.html` what the first paint needs: the logo, and the styles of the start bundle. Also inlines the
 * favicon, which browsers would request again for every screen, and preloads the Arabic texts, which would otherwise be
 * requested only once the code runs.
 */
export function inlineFirstPaint(): Plugin {
  return {
    name: 'inline-first-paint',
    transformIndexHtml: {
      order: 'post',
      handler(page, { bundle = {} }) {
        const files = Object.values(bundle);
        const textsChunk = files.find((file) => file.type === 'chunk' && file.facadeModuleId?.endsWith('/texts/ar.ts'));
        const preloadLink = textsChunk ? `<link rel="modulepreload" crossorigin href="/${textsChunk.fileName}">` : '';
        const favicon = readFileSync(new URL(`../public${faviconPath}`, import.meta.url), 'utf8');
        return page
          .replace(faviconPath, () => `data:image/svg+xml,${encodeURIComponent(favicon)}`)
          .replace('<!-- logo -->', () => readFileSync(logoFile, 'utf8'))
          .replace(/<link rel="stylesheet"[^>]* href="\/(assets\/start-[^"]+)">/, (link, name) => {
            const styles = bundle[name];
            if (styles?.type !== 'asset') return link;
            // Browsers do not load a disabled link. Lazily loaded screens find it and do not load these styles again.
            return `${preloadLink}<style>${styles.source}</style>${link.replace('<link', '<link disabled')}`;
          });
      },
    },
  };
}
