import { useState } from 'react';
import type { ProfileType } from '../../models/enumerations.ts';
import type { PickedFile } from '../../models/PickedFile.ts';
import { saudiArabia } from '../countries/countries.ts';
import { AccountTypeField } from './AccountTypeField.tsx';
import { NationalityField } from './NationalityField.tsx';
import { ProfilePicture } from './ProfilePicture.tsx';

const picture = (address?: string, isRound?: boolean) => () => {
  const [image, setImage] = useState<PickedFile>();
  const [stored, setStored] = useState(address);
  return (
    <ProfilePicture
      image={image}
      url={stored}
      isRound={isRound}
      onChange={(picked) => {
        setImage(picked);
        setStored(undefined);
      }}
    />
  );
};

export const NoPicture = picture();
export const StoredPicture = picture('/pictures/blog.jpg', true);

export const Nationality = () => {
  const [value, setValue] = useState(saudiArabia);
  return <NationalityField value={value} onChange={setValue} />;
};

export const ReadOnlyNationality = () => <NationalityField value={undefined} />;

export const AccountType = () => {
  const [type, setType] = useState<ProfileType>('intermediary');
  const [number, setNumber] = useState('4030291846');
  return (
    <AccountTypeField value={type} registryNumber={number} onChange={setType} onRegistryNumberChange={setNumber} />
  );
};
