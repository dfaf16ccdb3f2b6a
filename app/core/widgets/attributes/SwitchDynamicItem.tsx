import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import type { Attributes } from '../../models/Attributes.ts';
import { CustomSwitchButton } from '../toggles/CustomSwitchButton.tsx';
import { AttributeCard } from './AttributeCard.tsx';
import { setAnswers, typedAnswer } from './answers.ts';

/** Yes, or nothing said. */
export const SwitchDynamicItem = observer(function SwitchDynamicItem({ attribute }: { attribute: Attributes }) {
  return (
    <AttributeCard attribute={attribute} isRow>
      <CustomSwitchButton
        aria-label={tr(attribute.title?.shown ?? '')}
        value={attribute.values.length > 0}
        onChange={(isOn) => setAnswers(attribute, { values: typedAnswer(isOn ? 'true' : '') })}
      />
    </AttributeCard>
  );
});
