import { createElement, type ElementType } from 'react';
import { renderToStaticMarkup } from 'react-dom/server';
import { expect, test } from 'vitest';
import { Fragment, jsxDEV } from './jsx-dev-runtime.ts';

const line = createElement('hr');

test.each<[type: ElementType, children: unknown[], html: string]>([
  ['title', [3, ' of ', 0, false, ''], '<title>3 of 0</title>'],
  ['p', [null, line, 3, ' of 5'], '<p><hr/><bare-text>3 of 5</bare-text></p>'],
  ['p', ['a', line, 'b'], '<p><bare-text>a</bare-text><hr/><bare-text>b</bare-text></p>'],
  [Fragment, ['a', undefined], '<bare-text>a</bare-text>'],
])('in <%s>, %j are drawn as %s', (type, children, html) => {
  expect(renderToStaticMarkup(jsxDEV(type, { children }, undefined, true))).toBe(html);
});
