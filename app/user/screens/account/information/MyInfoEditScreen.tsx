import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { useEntry } from '#core/navigation/EntryContext.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { save } from '#core/services/save.tsx';
import { FormScreen } from '#core/widgets/forms/FormScreen.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { ProfilePicture } from '#core/widgets/profile/ProfilePicture.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import { DetailsCard } from './DetailsCard.tsx';
import { MyInformationScreenProvider } from './MyInformationScreenProvider.ts';

/** People correct what the app says of them. */
export const MyInfoEditScreen = observer(function MyInfoEditScreen() {
  const screen = useEntry();
  const information = useStateObject(() => new MyInformationScreenProvider());
  const { details, pickedImage, profileImageUrl, isNameValid, isEmailValid, change, changeImage } = information;

  function submit() {
    if (!isNameValid || !isEmailValid) return;
    void save(information.updateUserInformation, {
      saved: () =>
        FeedbackService.instance.tell({
          kind: 'done',
          header: <Icon name="states/success" color="action" />,
          title: tr('info_was_updated'),
          button: tr('okey'),
          next: screen.close,
        }),
    });
  }

  return (
    <FormScreen title={tr('edit_account_my_information')} button={tr('save modifications')} send={submit}>
      <DetailsCard
        picture={<ProfilePicture isRound image={pickedImage} address={profileImageUrl} onChange={changeImage} />}
        details={details}
        onChange={change}
      />
    </FormScreen>
  );
});
