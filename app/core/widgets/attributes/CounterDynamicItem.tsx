import { observer } from 'mobx-react-lite';
import type { Attributes } from '../../models/Attributes.ts';
import { StepButtons } from '../choices/StepButtons.tsx';
import { AttributeCard } from './AttributeCard.tsx';
import { countedAnswer, counterItems, setAnswers } from './answers.ts';
import styles from './CounterDynamicItem.module.css';

/** Plus and minus buttons that step through numbers, or through other choices defined by the form. */
export const CounterDynamicItem = observer(function CounterDynamicItem({ attribute }: { attribute: Attributes }) {
  const { answer: present, unit, initialValue } = attribute;
  const step = (by: 1 | -1) => {
    const values = countedAnswer(attribute, by);
    return values && (() => setAnswers(attribute, { items: counterItems(attribute), values }));
  };

  return (
    <AttributeCard attribute={attribute} isRow>
      <StepButtons more={step(1)} less={step(-1)}>
        <output className={styles.value}>
          {present?.shown ?? initialValue.shown ?? '0'} {present && unit}
        </output>
      </StepButtons>
    </AttributeCard>
  );
});
