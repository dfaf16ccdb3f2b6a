import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { Attributes } from '../../models/Attributes.ts';
import { Name } from '../../models/Name.ts';
import { makeAnswersObservable } from './answers.ts';
import { attributeItem } from './attributeItem.tsx';

const names = (...texts: [ar: string, en: string][]) => texts.map(([ar, en]) => new Name({ ar, en }));
// A text in a form can be one of the app's translation keys.
const [title, hint] = [Name.ofText('rooms'), Name.ofText('write_here')];
const [none, unit] = names(['لا يوجد', 'None'], ['غرفة', 'rooms']);
const items = names(
  ['الصحراء', 'Desert'],
  ['الجبل', 'Mountain'],
  ['البحر', 'Sea'],
  ['الحديقة', 'Garden'],
  ['المدينة', 'City'],
);

const example = (values: Partial<Attributes>, usage: 'form' | 'filter' = 'form') =>
  observer(() => {
    const [attribute] = useState(() => makeAnswersObservable(new Attributes({ title, ...values })));
    return attributeItem(attribute, usage);
  });

export const Text = example({ attributeType: 'TextField', hint, textfieldLineCount: 1, textfieldDataLength: 60 });
export const Paragraph = example({
  attributeType: 'TextField',
  hint,
  isRequired: true,
  textfieldLineCount: 4,
  textfieldDataLength: 600,
});
export const NumberField = example({ attributeType: 'TextField', textfieldType: 'number', textfieldDataLength: 10 });
export const Range = example({ attributeType: 'TextField', fromToTextfield: true }, 'filter');
export const Dates = example({ attributeType: 'filter_date', fromToTextfield: true }, 'filter');
export const Counter = example({ attributeType: 'Counter', initialValue: none, counterHint: unit, maxCounter: 8 });
export const CounterFromNothing = example({ attributeType: 'Counter', isRequired: true });
export const DropDown = example({ attributeType: 'Dropdown', items });
export const OneOfSome = example({
  attributeType: 'Multi_Selection',
  isOneValue: true,
  items,
  values: items.slice(2, 3),
});
export const Several = example({ attributeType: 'Multi_Selection', isRequired: true, items });
export const Switch = example({ attributeType: 'Switch' });
export const Terms = example({ attributeType: 'Switch', parameterKey: 'terms_condition', isRequired: true });

export const Media = example({ attributeType: 'Select_Images', hint, isRequired: true, canUploadVideo: true });
export const FromMap = example({ attributeType: 'Map_address', values: [Name.ofText('النرجس، الرياض')] });
