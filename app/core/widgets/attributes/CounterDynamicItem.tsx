import { observer } from 'mobx-react-lite';
import type { Attributes } from '../../models/Attributes.ts';
import { StepButtons } from '../choices/StepButtons.tsx';
import { AttributeCard } from './AttributeCard.tsx';
import { countedAnswer, counterItems, setAnswers } from './answers.ts';
import styles from './CounterDynamicItem.module.css';

/** Plus and minus buttons that step through numbers, or through other choices defined by the form. */
export const CounterDynamicItem = observer(function CounterDynamicItem({ attribute }: { attribute: Attributes }) {
  const { answer, unit, initialValue } = attribute;
  const stepHandler = (direction: 1 | -1) => {
    const values = countedAnswer(attribute, direction);
    return values && (() => setAnswers(attribute, { items: counterItems(attribute), values }));
  };

  return (
    <AttributeCard attribute={attribute} isRow>
      <StepButtons more={stepHandler(1)} less={stepHandler(-1)}>
        <output className={styles.value}>
          {answer?.shown ?? initialValue.shown ?? '0'} {answer && unit}
        </output>
      </StepButtons>
    </AttributeCard>
  );
});
