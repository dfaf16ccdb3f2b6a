import type { ReactNode } from 'react';
import type { Attributes } from '../../models/Attributes.ts';
import { CounterDynamicItem } from './CounterDynamicItem.tsx';
import { DropDownDynamicItem } from './DropDownDynamicItem.tsx';
import { FilterDateItem } from './FilterDateItem.tsx';
import { MultiSelectionDynamicItem } from './MultiSelectionDynamicItem.tsx';
import { SearchTextFieldDynamicItem } from './SearchTextFieldDynamicItem.tsx';
import { SelectImagesDynamicItem } from './SelectImagesDynamicItem.tsx';
import { SwitchDynamicItem } from './SwitchDynamicItem.tsx';
import { TermsAndConditionDynamicItem } from './TermsAndConditionDynamicItem.tsx';
import { TextFieldDynamicItem } from './TextFieldDynamicItem.tsx';

/**
 * The input of an attribute, in a form or in a filter; nothing for a kind that has none. A form can fill a text in by itself,
 * which is then only to be read. Whoever owns the attribute has
 * called `followAnswers` for it.
 */
export function attributeItem(attribute: Attributes, place: 'form' | 'filter', { readOnly = false } = {}): ReactNode {
  const isFilter = place === 'filter';
  switch (isFilter ? attribute.typeInSearch : attribute.attributeType) {
    case 'TextField':
      if (isFilter && attribute.fromToTextfield) return <SearchTextFieldDynamicItem attribute={attribute} />;
      return <TextFieldDynamicItem attribute={attribute} readOnly={readOnly} />;
    case 'Map_City':
    case 'Map_address':
      return <TextFieldDynamicItem attribute={attribute} readOnly={!isFilter} />;
    case 'Select_Images':
      return !isFilter && <SelectImagesDynamicItem attribute={attribute} />;
    case 'Dropdown':
      return <DropDownDynamicItem attribute={attribute} />;
    case 'Counter':
      return <CounterDynamicItem attribute={attribute} />;
    case 'Multi_Selection':
      return <MultiSelectionDynamicItem attribute={attribute} />;
    case 'Switch':
      if (attribute.isAgreement) return <TermsAndConditionDynamicItem attribute={attribute} />;
      return <SwitchDynamicItem attribute={attribute} />;
    case 'filter_date':
      return isFilter && <FilterDateItem attribute={attribute} />;
    default:
      return null;
  }
}
