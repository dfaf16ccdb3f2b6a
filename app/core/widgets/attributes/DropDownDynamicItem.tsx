import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import type { Attributes } from '../../models/Attributes.ts';
import type { Name } from '../../models/Name.ts';
import { DropDown } from '../choices/DropDown.tsx';
import { AttributeCard } from './AttributeCard.tsx';
import { chosenItems, setAnswers } from './answers.ts';

/** Selects one of many choices from a list. */
export const DropDownDynamicItem = observer(function DropDownDynamicItem({ attribute }: { attribute: Attributes }) {
  const { items, initialValue, answer } = attribute;
  const [chosen] = chosenItems(attribute);
  return (
    <AttributeCard attribute={attribute} isRow>
      <DropDown
        items={items.map((item, value) => ({ value, label: item.localized ?? '' }))}
        value={chosen && items.indexOf(chosen)}
        onChange={(index) => setAnswers(attribute, { values: [items[index] as Name] })}
      >
        {answer?.localized ?? tr(initialValue.localized ?? 'not_selected')}
      </DropDown>
    </AttributeCard>
  );
});
