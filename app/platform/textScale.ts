import { isIos } from './device.ts';

/** Default text size of iPhones, in pixels. */
const defaultTextSize = 17;

/**
 * Returns the factor by which the user has enlarged the text of their iPhone. Other phones apply it to the page's
 * styles; on iPhones it can only be read from the size of a system font.
 */
export function iphoneTextScale(): number | undefined {
  if (!isIos || !CSS.supports('font', '-apple-system-body')) return undefined;
  const text = document.createElement('p');
  text.style.font = '-apple-system-body';
  document.body.append(text);
  const size = Number.parseFloat(getComputedStyle(text).fontSize);
  text.remove();
  return size / defaultTextSize;
}
