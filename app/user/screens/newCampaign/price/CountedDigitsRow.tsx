import { observer } from 'mobx-react-lite';
import { bind } from '#core/widgets/forms/binding.ts';
import { DigitsRow, type TextRowProps } from '#core/widgets/forms/TextRow.tsx';
import styles from './CountedDigitsRow.module.css';

/** Says how many of its digits are typed. */
export const CountedDigitsRow = observer(function CountedDigitsRow<Of>(props: TextRowProps<Of>) {
  const { value = '' } = bind<Of, string>(props);
  const { maxLength = 0 } = props;
  return (
    <DigitsRow
      {...props}
      // Some foreign numbers are longer than what may be typed.
      trailing={
        value.length <= maxLength && (
          <small className={styles.count}>
            {value.length}/{maxLength}
          </small>
        )
      }
    />
  );
});
