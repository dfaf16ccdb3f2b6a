import clsx from 'clsx';
import { OTPInput } from 'input-otp';
import { observer } from 'mobx-react-lite';
import type { ClipboardEvent, MouseEvent } from 'react';
import { getEnglishNumbersFromArabic } from '#core/localization/numbers.ts';
import { tr } from '#core/localization/tr.ts';
import styles from './CodeField.module.css';

const codeLength = 4;

interface Props {
  value: string;
  onChange: (value: string) => void;
}

/**
 * Input for the code from the SMS. It looks like four boxes, but is a single input so that phones can fill in the code.
 * The digits run from left to right in Arabic, too.
 */
export const CodeField = observer(function CodeField({ value, onChange }: Props) {
  /** Replaces the value with the code found in the pasted text. Ignores text without a complete code. */
  function paste(event: ClipboardEvent) {
    const [code] = /\d{4}/.exec(getEnglishNumbersFromArabic(event.clipboardData.getData('text'))) ?? [];
    event.preventDefault();
    event.stopPropagation();
    if (code) onChange(code);
  }

  /**
   * Selects a complete code on click, so that typing replaces it. Browsers may change the selection after the click, so
   * restore it until the user types.
   */
  function selectCode({ currentTarget: field }: MouseEvent<HTMLInputElement>) {
    if (value.length < codeLength) return;
    const select = () => {
      if (field.selectionStart !== 0 || field.selectionEnd !== codeLength) field.select();
    };
    select();
    field.addEventListener('select', select);
    field.addEventListener('keydown', () => field.removeEventListener('select', select), { once: true });
  }

  return (
    <OTPInput
      value={value}
      onChange={onChange}
      maxLength={codeLength}
      inputMode="numeric"
      autoComplete="one-time-code"
      pattern="^[0-9\u0660-\u0669\u06f0-\u06f9]+$"
      onPasteCapture={paste}
      onClick={selectCode}
      aria-label={tr('confirmation_phone_enter_code')}
      dir="ltr"
      autoFocus
      containerClassName={styles.field}
      render={({ slots }) =>
        slots.map(({ char, isActive }, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a box is identified by its position
          <span key={index} className={clsx(styles.box, isActive && styles.active)}>
            {char && <b>{char}</b>}
          </span>
        ))
      }
    />
  );
});
