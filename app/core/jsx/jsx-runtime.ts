// What the app's JSX becomes, by `app/tsconfig.json`: React's elements, in which no text has neighbours. A browser that
// translates the page puts its own texts in place of those in it. React would go on writing into the former ones, but a text
// that fills its element is set anew.

import { createElement, type ElementType, type ReactNode } from 'react';
import { jsxs as reactJsxs } from 'react/jsx-runtime';

export { Fragment, type JSX, jsx } from 'react/jsx-runtime';

/** For several children. */
export const jsxs: typeof reactJsxs = (type, props, key) => reactJsxs(type, withLoneTexts(type, props), key);

const isText = (child: ReactNode) => typeof child === 'number' || (typeof child === 'string' && child !== '');

/** Texts that touch become one. It fills its element, or gets one of its own beside others. */
export function withLoneTexts(type: ElementType, props: unknown): { children: ReactNode } {
  const { children, ...others } = props as { children: ReactNode[] };
  // A component can put what it is given beside others.
  if (typeof type === 'string' && children.every((child) => !child || typeof child !== 'object'))
    return { ...others, children: children.filter(isText).join('') };

  let text = '';
  const lone = children.map((child, place) => {
    if (!isText(child)) return child;
    text += child;
    if (isText(children[place + 1])) return null;
    const whole = createElement('bare-text', null, text);
    text = '';
    return whole;
  });
  return { ...others, children: lone };
}
