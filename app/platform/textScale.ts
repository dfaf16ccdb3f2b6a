import { isIos } from './device.ts';

/** Default text size of iPhones, in pixels. */
const defaultTextSize = 17;

/**
 * Returns the factor by which the user has enlarged text in the settings of their iPhone, derived from the size of a
 * system font. Returns undefined on other phones, which enlarge web pages themselves.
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
