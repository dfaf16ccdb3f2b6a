import createCache, { type EmotionCache } from '@emotion/cache';
import { createTheme } from '@mui/material/styles';
import rtlPlugin from '@mui/stylis-plugin-rtl';
import { prefixer } from 'stylis';

/** MUI's styles lie in a layer of their own, so that a component's CSS module always wins over them. */
function inLayer(cache: EmotionCache): EmotionCache {
  const insert = cache.insert;
  cache.insert = (selector, serialized, sheet, shouldCache) =>
    insert(selector, { ...serialized, styles: `@layer mui {${serialized.styles}}` }, sheet, shouldCache);
  return cache;
}

export const rightToLeft = {
  theme: createTheme({ direction: 'rtl' }),
  styles: inLayer(createCache({ key: 'rtl', stylisPlugins: [prefixer, rtlPlugin] })),
};

export const leftToRight = {
  theme: createTheme({ direction: 'ltr' }),
  styles: inLayer(createCache({ key: 'ltr', stylisPlugins: [prefixer] })),
};
