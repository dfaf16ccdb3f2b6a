import createCache, { type EmotionCache } from '@emotion/cache';
import rtlPlugin from '@mui/stylis-plugin-rtl';
import { prefixer } from 'stylis';

/**
 * Where MUI puts its styles. They lie in a layer of their own, so that a component's CSS module always wins over them,
 * and are turned round for a page that runs from right to left. The plugins only fit the very version of stylis that
 * Emotion uses.
 */
export function muiStyles(direction: 'ltr' | 'rtl'): EmotionCache {
  const cache = createCache({
    key: direction,
    stylisPlugins: direction === 'rtl' ? [prefixer, rtlPlugin] : [prefixer],
  });
  const insert = cache.insert;
  cache.insert = (selector, serialized, sheet, shouldCache) =>
    insert(selector, { ...serialized, styles: `@layer mui {${serialized.styles}}` }, sheet, shouldCache);
  return cache;
}
