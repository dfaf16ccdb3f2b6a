import { createElement } from 'react';
import { renderToStaticMarkup } from 'react-dom/server';
import { expect, test } from 'vitest';
import { signInAs, uniqueId } from '#testing/services.ts';
import { useFormDraft } from './useFormDraft.ts';

interface Props {
  formId: string;
  onRender: (answers: { text: string }, close: () => void) => void;
}

function Form({ formId, onRender }: Props) {
  const closeForm = () => {};
  onRender(...useFormDraft(formId, closeForm, () => ({ text: '' })));
  return null;
}

const renderForm = (formId: string, onRender: Props['onRender']) =>
  renderToStaticMarkup(createElement(Form, { formId, onRender }));

function restoredTexts(): string[] {
  const texts: string[] = [];
  for (const formId of ['contract', 'another']) renderForm(formId, ({ text }) => texts.push(text));
  return texts;
}

test('answers are restored for the same user and the same form until they are submitted', async () => {
  const person = uniqueId('customer');
  await signInAs(person);
  renderForm('contract', (answers) => Object.assign(answers, { text: 'of the lessor' }));
  expect(restoredTexts()).toEqual(['of the lessor', '']);
  await signInAs(uniqueId('customer'));
  expect(restoredTexts()).toEqual(['', '']);
  await signInAs(person);
  expect(restoredTexts()).toEqual(['of the lessor', '']);
  renderForm('contract', (_, close) => close());
  expect(restoredTexts()).toEqual(['', '']);
});
