import { readFileSync } from 'node:fs';
import { fab } from '@fortawesome/free-brands-svg-icons';
import { far } from '@fortawesome/free-regular-svg-icons';
import { fas } from '@fortawesome/free-solid-svg-icons';
import type { Plugin } from 'vite';
import { icons } from './icons.ts';

const licence = '<!-- Font Awesome Free by @fontawesome, https://fontawesome.com/license/free, CC BY 4.0 -->';
const art = new URL('../../theme/art/', import.meta.url);

/** Puts the drawings of the listed icons into the page itself, where `Icon` shows them at once and without a script. */
export function iconSprite(): Plugin {
  return {
    name: 'icon-sprite',
    transformIndexHtml: () => [
      {
        tag: 'svg',
        attrs: { style: 'display: none' },
        children: licence + icons.map(symbol).join(''),
        injectTo: 'body',
      },
    ],
  };
}

function symbol(name: string): string {
  const id = `id="icon-${name}"`;
  const [set, glyph] = name.includes('/') ? (name.split('/') as [string, string]) : ['solid', name];
  const fontAwesome = { solid: fas, regular: far, brands: fab }[set];
  if (!fontAwesome) {
    const drawing = readFileSync(new URL(`${name}.svg`, art), 'utf8');
    // The colour is that of the text around it.
    return drawing.replace(/<svg ([^>]*?)( color="[^"]*")?>/, `<symbol ${id} $1>`).replace('</svg>', '</symbol>');
  }

  const found = Object.values(fontAwesome).find(({ iconName, icon }) => iconName === glyph || icon[2].includes(glyph));
  if (!found) throw new Error(`Font Awesome Free has no icon "${name}".`);
  const [width, height, , , path] = found.icon;
  // All have one height; a wide one reaches a little over both sides of its square.
  const square = `viewBox="${(width - height) / 2} 0 ${height} ${height}" overflow="visible"`;
  return `<symbol ${id} ${square} fill="currentColor"><path d="${path}"/></symbol>`;
}
