import { expect, test } from 'vitest';
import { Attributes } from '#core/models/Attributes.ts';
import { Campaign } from '#core/models/Campaign.ts';
import { Pages } from '#core/models/Pages.ts';
import { setAnswers, textAnswer } from '#core/widgets/attributes/answers.ts';
import { servicesForTests } from '#testing/services.ts';
import { NewCampaignDynamicDetailsScreenProvider } from './NewCampaignDynamicDetailsScreenProvider.ts';
import { prepareForm } from './prepareForm.ts';

await servicesForTests();

const field = (parameterKey: string, answer: string, more: Partial<Attributes> = {}) =>
  new Attributes({ attributeType: 'TextField', parameterKey, values: textAnswer(answer), ...more });

test('restores required answers that were cleared during an edit, and keeps all other changes', () => {
  const price = field('price', '500', { isRequired: true, relatedId: '' });
  const pool = field('pool', 'true', { isRequired: true, relatedId: 'pool' });
  const kind = field('kind', 'Indoor', { isChild: true, relatedId: 'pool' });
  const view = field('view', 'Sea', { relatedId: '' });
  const pages = [new Pages({ pageNumber: 1, attributes: [price, pool, kind, view] })];
  const form = new NewCampaignDynamicDetailsScreenProvider(new Campaign({ id: 'one', pages }), true);
  form.start();
  for (const emptied of [price, pool]) setAnswers(emptied, { values: [] });
  setAnswers(view, { values: textAnswer('Garden') });
  expect([form.newlyUnanswered, kind.answer]).toEqual([[price, pool], undefined]);

  form.restoreMissing();
  expect(form.newlyUnanswered).toEqual([]);
  expect([price, pool, kind, view].map(({ answer }) => answer?.en)).toEqual(['500', 'true', 'Indoor', 'Garden']);
  form.dispose();
});

test('opening a page of a prepared form does not change the advertisement', () => {
  const attributes = [field('price', '500000'), field('area', '250'), field('district_price', '')];
  const campaign = new Campaign({ id: 'one', pages: [new Pages({ pageNumber: 1, attributes })] });
  prepareForm(campaign, undefined);
  const before = campaign.copy();
  const form = new NewCampaignDynamicDetailsScreenProvider(campaign, true);
  form.start();
  expect(campaign.changes(before)).toEqual({});
  form.dispose();
});
