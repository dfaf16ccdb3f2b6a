import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import type { Country } from '../../models/Country.ts';
import { countryName } from '../countries/countries.ts';
import { Flag } from '../countries/Flag.tsx';
import { pickCountry } from '../countries/pickCountry.tsx';
import { Icon } from '../icons/Icon.tsx';
import styles from './NationalityField.module.css';

interface Props {
  value: Country | undefined;
  /** Absent if the nationality is read-only. */
  onChange?: ((nationality: Country) => void) | undefined;
}

/** The nationality of a user, with its flag. */
export const NationalityField = observer(function NationalityField({ value, onChange }: Props) {
  async function choose() {
    const chosen = await pickCountry({ selectedCountry: value });
    if (chosen) onChange?.(chosen);
  }

  const countryLabel = (
    <>
      {value ? countryName(value) : tr(onChange ? 'select nationality' : 'no nationality selected')}
      {value?.code && <Flag code={value.code} className={styles.flag} />}
    </>
  );
  return (
    <div className={styles.field}>
      <span>{tr('the_nationality')}</span>
      {onChange ? (
        <button type="button" onClick={choose}>
          {countryLabel}
          <Icon name="caret-down" size={10} color="hint" />
        </button>
      ) : (
        <p>{countryLabel}</p>
      )}
    </div>
  );
});
