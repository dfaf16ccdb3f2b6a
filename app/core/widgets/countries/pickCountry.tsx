import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { tr } from '../../localization/tr.ts';
import type { Country } from '../../models/Country.ts';
import { useEntry } from '../../navigation/EntryContext.ts';
import { openSheet } from '../../navigation/navigation.ts';
import { RoundedTextField } from '../forms/RoundedTextField.tsx';
import { Icon } from '../icons/Icon.tsx';
import { VisuallyHiddenHeading } from '../VisuallyHiddenHeading.tsx';
import { countryName, findCountries } from './countries.ts';
import { Flag } from './Flag.tsx';
import styles from './pickCountry.module.css';

interface Options {
  selectedCountry?: Country | undefined;
  /** Shows the dial code of each country, for phone numbers. */
  withDialCodes?: boolean;
}

/** Opens a searchable list of countries. Resolves to undefined if the user chooses none. */
export function pickCountry(options: Options): Promise<Country | undefined> {
  return openSheet<Country>(<CountrySheet {...options} />, { height: '100%' }).result;
}

const CountrySheet = observer(function CountrySheet({ selectedCountry, withDialCodes }: Options) {
  const sheet = useEntry<Country>();
  const [text, setText] = useState('');
  const found = findCountries(text);
  return (
    <div className={styles.sheet}>
      <VisuallyHiddenHeading>{tr('choose_country')}</VisuallyHiddenHeading>
      <div className={styles.search}>
        <RoundedTextField
          type="search"
          value={text}
          onChange={setText}
          placeholder={tr('search')}
          autoComplete="off"
          leading={<Icon name="magnifying-glass" size={16} color="hint" />}
        />
      </div>
      <ul>
        {found.map((country) => (
          <li key={country.code}>
            <button
              type="button"
              aria-pressed={country.code === selectedCountry?.code}
              onClick={() => sheet.close(country)}
            >
              <Flag code={country.code ?? ''} />
              <span>{countryName(country)}</span>
              {withDialCodes && <bdi dir="ltr">{country.dialCode}</bdi>}
            </button>
          </li>
        ))}
      </ul>
      {found.length === 0 && <p>{tr('not_found')}</p>}
    </div>
  );
});
