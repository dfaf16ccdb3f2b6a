import { observer } from 'mobx-react-lite';
import type { Attributes } from '../../models/Attributes.ts';
import { StepButtons } from '../choices/StepButtons.tsx';
import { AttributeCard } from './AttributeCard.tsx';
import { countedAnswer, counterItems, setAnswers } from './answers.ts';
import styles from './CounterDynamicItem.module.css';

/** One of the numbers, or other choices in a row, that the form allows. */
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
