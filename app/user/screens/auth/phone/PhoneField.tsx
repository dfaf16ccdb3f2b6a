import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { countryName } from '#core/widgets/countries/countries.ts';
import { Flag } from '#core/widgets/countries/Flag.tsx';
import { pickCountry } from '#core/widgets/countries/pickCountry.tsx';
import { RoundedTextField } from '#core/widgets/forms/RoundedTextField.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import styles from './PhoneField.module.css';
import type { PhoneNumber } from './PhoneNumber.ts';

/** Input for a mobile number, with a button in front to choose its country. */
export const PhoneField = observer(function PhoneField({ number }: { number: PhoneNumber }) {
  const { country, text } = number;

  async function chooseCountry() {
    const chosen = await pickCountry({ selectedCountry: country, withDialCodes: true });
    if (chosen) number.setCountry(chosen);
  }

  return (
    <RoundedTextField
      className={styles.field}
      type="tel"
      inputMode="tel"
      autoComplete="tel"
      placeholder={country.code === 'SA' ? '5 --- --- ---' : tr('phone_num')}
      aria-label={tr('phone_num')}
      value={text}
      onChange={number.setText}
      error={number.international ? undefined : tr('please enter a valid phone number')}
      leading={
        <>
          <Icon name="phone" size={18} color="hint" />
          <button type="button" className={styles.country} onClick={chooseCountry} aria-label={countryName(country)}>
            <Flag code={country.code ?? ''} />
            <bdi dir="ltr">{country.dialCode}</bdi>
            <Icon name="caret-down" size={10} color="hint" />
          </button>
        </>
      }
    />
  );
});
