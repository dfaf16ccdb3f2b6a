import { readFileSync } from 'node:fs';
import type { Plugin } from 'vite';

const logoFile = new URL('../core/theme/art/logo/large.svg', import.meta.url);
const faviconPath = '/icons/favicon.svg';

/**
 * Inlines the logo, the favicon and the styles of the start bundle into `index.html`, so that the first paint needs no
 * further requests. Also preloads the Arabic texts, which would otherwise be requested only when the code runs.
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
        // Inline the favicon, because browsers would request it again for every screen.
        const favicon = readFileSync(new URL(`../public${faviconPath}`, import.meta.url), 'utf8');
        return page
          .replace(faviconPath, () => `data:image/svg+xml,${encodeURIComponent(favicon)}`)
          .replace('<!-- logo -->', () => readFileSync(logoFile, 'utf8'))
          .replace(/<link rel="stylesheet"[^>]* href="\/(assets\/start-[^"]+)">/, (link, name) => {
            const styles = bundle[name];
            if (styles?.type !== 'asset') return link;
            // Keep a disabled link, which browsers do not load. Without a link, Vite would load these styles again
            // together with a lazily loaded screen.
            return `${preloadLink}<style>${styles.source}</style>${link.replace('<link', '<link disabled')}`;
          });
      },
    },
  };
}
