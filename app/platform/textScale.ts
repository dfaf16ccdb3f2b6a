import { isIos } from './device.ts';

/** Of an iPhone's own text in pixels, unless somebody has changed it. */
const usual = 17;

/** By how much somebody has enlarged an iPhone's type. Other phones tell that to styles; iPhones have a font of that size. */
export function enlargedOnIphone(): number | undefined {
  if (!isIos || !CSS.supports('font', '-apple-system-body')) return undefined;
  const text = document.createElement('p');
  text.style.font = '-apple-system-body';
  document.body.append(text);
  const size = Number.parseFloat(getComputedStyle(text).fontSize);
  text.remove();
  return size / usual;
}
