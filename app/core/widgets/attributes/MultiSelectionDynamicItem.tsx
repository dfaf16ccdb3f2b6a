import { observer } from 'mobx-react-lite';
import type { Attributes } from '../../models/Attributes.ts';
import { ChoicesButtonsPicker } from '../choices/ChoicesButtonsPicker.tsx';
import { AttributeCard } from './AttributeCard.tsx';
import { chosenItems, setAnswers } from './answers.ts';

/** Buttons to select one choice, or several if the attribute allows it. */
export const MultiSelectionDynamicItem = observer(function MultiSelectionDynamicItem({
  attribute,
}: {
  attribute: Attributes;
}) {
  const { items, isOneValue } = attribute;
  const chosen = chosenItems(attribute);
  const pickerProps = {
    choices: items.map((value) => ({ value, label: value.localized ?? '' })),
    selectedColor: 'title',
  } as const;
  return (
    <AttributeCard attribute={attribute}>
      {isOneValue ? (
        <ChoicesButtonsPicker
          {...pickerProps}
          value={chosen[0]}
          onChange={(item) => setAnswers(attribute, { values: [item] })}
        />
      ) : (
        <ChoicesButtonsPicker
          {...pickerProps}
          isMultiple
          value={chosen}
          // Store the choices in their defined order, not in the order in which they were tapped.
          onChange={(selected) => setAnswers(attribute, { values: items.filter((item) => selected.includes(item)) })}
        />
      )}
    </AttributeCard>
  );
});
