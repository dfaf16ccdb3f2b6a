import { observer } from 'mobx-react-lite';
import type { Attributes } from '../../models/Attributes.ts';
import { StepButtons } from '../choices/StepButtons.tsx';
import { AttributeCard } from './AttributeCard.tsx';
import { counterItems, setAnswers, steppedAnswer } from './answers.ts';
import styles from './CounterDynamicItem.module.css';

/** Plus and minus buttons that step through numbers, or through the choices that the form defines. */
export const CounterDynamicItem = observer(function CounterDynamicItem({ attribute }: { attribute: Attributes }) {
  const { answer, unit, initialValue } = attribute;
  const stepHandler = (direction: 1 | -1) => {
    const values = steppedAnswer(attribute, direction);
    return values && (() => setAnswers(attribute, { items: counterItems(attribute), values }));
  };

  return (
    <AttributeCard attribute={attribute} isRow>
      <StepButtons onIncrement={stepHandler(1)} onDecrement={stepHandler(-1)}>
        <output className={styles.value}>
          {answer?.localized ?? initialValue.localized ?? '0'} {answer && unit}
        </output>
      </StepButtons>
    </AttributeCard>
  );
});
