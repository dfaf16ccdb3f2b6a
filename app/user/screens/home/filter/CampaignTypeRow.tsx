import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import type { Attributes } from '#core/models/Attributes.ts';
import { Name } from '#core/models/Name.ts';
import { AttributeCard } from '#core/widgets/attributes/AttributeCard.tsx';
import { setAnswers } from '#core/widgets/attributes/answers.ts';
import { ChoicesButtonsPicker } from '#core/widgets/choices/ChoicesButtonsPicker.tsx';

/** Selects normal or featured advertisements. */
export const CampaignTypeRow = observer(function CampaignTypeRow({ attribute }: { attribute: Attributes }) {
  return (
    <AttributeCard attribute={attribute}>
      <ChoicesButtonsPicker
        choices={[
          { value: 'normal', label: tr('normal'), color: 'selected' },
          { value: 'special', label: tr('special'), color: 'special' },
        ]}
        value={attribute.answer?.en}
        onChange={(type) => setAnswers(attribute, { values: [Name.ofText(type)] })}
      />
    </AttributeCard>
  );
});
