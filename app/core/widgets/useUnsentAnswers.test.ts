import { createElement } from 'react';
import { renderToStaticMarkup } from 'react-dom/server';
import { expect, test } from 'vitest';
import { newPerson, signInAs } from '#testing/services.ts';
import { useUnsentAnswers } from './useUnsentAnswers.ts';

interface Props {
  about: string;
  use: (answers: { text: string }, close: () => void) => void;
}

function Form({ about, use }: Props) {
  const leave = () => {};
  use(...useUnsentAnswers(about, leave, () => ({ text: '' })));
  return null;
}

const open = (about: string, use: Props['use']) => renderToStaticMarkup(createElement(Form, { about, use }));

function typed(): string[] {
  const texts: string[] = [];
  for (const about of ['contract', 'another']) open(about, ({ text }) => texts.push(text));
  return texts;
}

test('unsent answers are restored only for the same user and the same form, until they are sent', async () => {
  const person = newPerson('customer');
  await signInAs(person);
  open('contract', (answers) => Object.assign(answers, { text: 'of the lessor' }));
  expect(typed()).toEqual(['of the lessor', '']);
  await signInAs(newPerson('customer'));
  expect(typed()).toEqual(['', '']);
  await signInAs(person);
  expect(typed()).toEqual(['of the lessor', '']);
  open('contract', (_, close) => close());
  expect(typed()).toEqual(['', '']);
});
