import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { UnfilledButton } from '../buttons/UnfilledButton.tsx';
import { countryName, saudiArabia } from './countries.ts';
import { Flag } from './Flag.tsx';
import { pickCountry } from './pickCountry.tsx';

const Choice = observer(({ withDialCodes }: { withDialCodes?: boolean }) => {
  const [country, setCountry] = useState(saudiArabia);
  const choose = async () => setCountry((await pickCountry({ selectedCountry: country, withDialCodes })) ?? country);
  return (
    <UnfilledButton onClick={choose}>
      <Flag code={country.code ?? ''} />
      {countryName(country)}
    </UnfilledButton>
  );
});

export const Nationality = () => <Choice />;

export const PhoneCountry = () => <Choice withDialCodes />;
