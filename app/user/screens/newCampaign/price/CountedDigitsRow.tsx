import { observer } from 'mobx-react-lite';
import { inThrees } from '#core/localization/typedNumbers.ts';
import { bind } from '#core/widgets/forms/binding.ts';
import { DigitsRow, type TextRowProps } from '#core/widgets/forms/TextRow.tsx';
import styles from './CountedDigitsRow.module.css';

/** Says how long it is, its commas included, and how long it can get. */
export const CountedDigitsRow = observer(function CountedDigitsRow<Of>(props: TextRowProps<Of>) {
  const { value = '' } = bind<Of, string>(props);
  const { maxLength = 0, thousands } = props;
  const lengthOf = (digits: string) => (thousands ? inThrees(digits) : digits).length;
  const length = lengthOf(value);
  const longest = lengthOf('9'.repeat(maxLength));
  return (
    <DigitsRow
      {...props}
      // What all metres cost can be longer than what may be typed.
      trailing={
        length <= longest && (
          <small className={styles.count}>
            {length}/{longest}
          </small>
        )
      }
    />
  );
});
