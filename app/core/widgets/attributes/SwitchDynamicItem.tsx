import { observer } from 'mobx-react-lite';
import { useId } from 'react';
import { tr } from '../../localization/tr.ts';
import type { Attributes } from '../../models/Attributes.ts';
import { CustomSwitchButton } from '../toggles/CustomSwitchButton.tsx';
import { AttributeCard } from './AttributeCard.tsx';
import { setAnswers, textAnswer } from './answers.ts';

/** A yes/no switch. For "no", the stored answer is empty. */
export const SwitchDynamicItem = observer(function SwitchDynamicItem({ attribute }: { attribute: Attributes }) {
  const id = useId();
  return (
    <AttributeCard attribute={attribute} isRow switchId={id}>
      <CustomSwitchButton
        id={id}
        aria-label={tr(attribute.title?.localized ?? '')}
        value={attribute.values.length > 0}
        onChange={(isOn) => setAnswers(attribute, { values: textAnswer(isOn ? 'true' : '') })}
      />
    </AttributeCard>
  );
});
