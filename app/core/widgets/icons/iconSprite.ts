import { readFileSync } from 'node:fs';
import { fab } from '@fortawesome/free-brands-svg-icons';
import { far } from '@fortawesome/free-regular-svg-icons';
import { fas } from '@fortawesome/free-solid-svg-icons';
import type { Plugin } from 'vite';
import { icons } from './icons.ts';

const licence = '<!-- Font Awesome Free by @fontawesome, https://fontawesome.com/license/free, CC BY 4.0 -->';
const artUrl = new URL('../../theme/art/', import.meta.url);

/**
 * Vite plugin that inlines the icons listed in `icons.ts` into the HTML page as an SVG sprite. So `Icon` can show them
 * without loading further files.
 */
export function iconSprite(): Plugin {
  return {
    name: 'icon-sprite',
    transformIndexHtml: () => [
      {
        tag: 'svg',
        attrs: { style: 'display: none' },
        children: licence + icons.map(createSymbol).join(''),
        injectTo: 'body',
      },
    ],
  };
}

function createSymbol(name: string): string {
  const id = `id="icon-${name}"`;
  const [set, glyph] = name.includes('/') ? (name.split('/') as [string, string]) : ['solid', name];
  const fontAwesome = { solid: fas, regular: far, brands: fab }[set];
  if (!fontAwesome) {
    const svg = readFileSync(new URL(`${name}.svg`, artUrl), 'utf8');
    // Remove the drawing's own color, so that the icon takes the color of the surrounding text.
    return svg.replace(/<svg ([^>]*?)( color="[^"]*")?>/, `<symbol ${id} $1>`).replace('</svg>', '</symbol>');
  }

  const definition = Object.values(fontAwesome).find(
    ({ iconName, icon }) => iconName === glyph || icon[2].includes(glyph),
  );
  if (!definition) throw new Error(`Font Awesome Free has no icon "${name}".`);
  const [width, height, , , path] = definition.icon;
  // All glyphs have the same height. A wide one overflows its square equally on both sides.
  const viewBox = `viewBox="${(width - height) / 2} 0 ${height} ${height}" overflow="visible"`;
  return `<symbol ${id} ${viewBox} fill="currentColor"><path d="${path}"/></symbol>`;
}
