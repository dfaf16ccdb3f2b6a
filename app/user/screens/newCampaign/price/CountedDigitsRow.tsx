import { observer } from 'mobx-react-lite';
import { withThousandsSeparators } from '#core/localization/typedNumbers.ts';
import { bindField } from '#core/widgets/forms/binding.ts';
import { DigitsRow, type TextRowProps } from '#core/widgets/forms/TextRow.tsx';
import styles from './CountedDigitsRow.module.css';

/** Number field with a character counter. The counter includes the thousands separators. */
export const CountedDigitsRow = observer(function CountedDigitsRow<Of>(props: TextRowProps<Of>) {
  const { value = '' } = bindField<Of, string>(props);
  const { maxLength = 0, hasThousandsSeparators } = props;
  const lengthOf = (digits: string) => (hasThousandsSeparators ? withThousandsSeparators(digits) : digits).length;
  const length = lengthOf(value);
  const maxShownLength = lengthOf('9'.repeat(maxLength));
  return (
    <DigitsRow
      {...props}
      // Hide the counter if the number exceeds the maximum length. Users can't type such a number, but the app can fill
      // in a calculated total price that is too long.
      trailing={
        length <= maxShownLength && (
          <small className={styles.count}>
            {length}/{maxShownLength}
          </small>
        )
      }
    />
  );
});
