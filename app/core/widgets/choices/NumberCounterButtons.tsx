import { observer } from 'mobx-react-lite';
import { openDialog } from '../../navigation/navigation.ts';
import { ButtonFrame } from '../buttons/ButtonFrame.tsx';
import styles from './NumberCounterButtons.module.css';
import { NumberPrompt } from './NumberPrompt.tsx';
import { StepButtons } from './StepButtons.tsx';

interface Props {
  value: number;
  onChange: (value: number) => void;
  /** Shown in place of 0. */
  zeroLabel?: string;
  /** Shown after the number. */
  unitLabel?: string;
  /** Maximum number of digits that can be typed. */
  maxLength?: number | undefined;
}

/** Field for a small whole number, with plus and minus buttons. A tap on the number opens a dialog to type it. */
export const NumberCounterButtons = observer(function NumberCounterButtons({
  value,
  onChange,
  zeroLabel,
  unitLabel,
  maxLength,
}: Props) {
  async function promptForNumber() {
    const typed = await openDialog<number>(<NumberPrompt initialValue={value} maxLength={maxLength} />).result;
    if (typed !== undefined) onChange(typed);
  }

  return (
    <StepButtons
      onIncrement={() => onChange(value + 1)}
      onDecrement={value > 0 ? () => onChange(value - 1) : undefined}
    >
      <ButtonFrame className={styles.number} onClick={promptForNumber} aria-live="polite">
        {value === 0 && zeroLabel ? (
          <small>{zeroLabel}</small>
        ) : (
          [value, unitLabel].filter((text) => text !== undefined).join(' ')
        )}
      </ButtonFrame>
    </StepButtons>
  );
});
