import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { useEntry } from '#core/navigation/EntryContext.ts';
import { FormScreen } from '#core/widgets/forms/FormScreen.tsx';
import { ProfilePicture } from '#core/widgets/profile/ProfilePicture.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import { DetailsCard } from './DetailsCard.tsx';
import { MyInformationScreenProvider } from './MyInformationScreenProvider.tsx';

/** Form to edit the signed-in user's personal details. */
export const MyInfoEditScreen = observer(function MyInfoEditScreen() {
  const screen = useEntry();
  const information = useStateObject(() => new MyInformationScreenProvider(screen.close));
  const { details, pickedImage, profileImageUrl, change, changeImage, updateUserInformation } = information;

  return (
    <FormScreen
      title={tr('edit_account_my_information')}
      submitLabel={tr('save modifications')}
      onSubmit={updateUserInformation}
    >
      <DetailsCard
        picture={<ProfilePicture isRound image={pickedImage} url={profileImageUrl} onChange={changeImage} />}
        details={details}
        onChange={change}
      />
    </FormScreen>
  );
});
