import { observer } from 'mobx-react-lite';
import { priceText } from '#core/localization/riyals.ts';
import { tr } from '#core/localization/tr.ts';
import { useEntry } from '#core/navigation/EntryContext.ts';
import { AccountVerificationRepo } from '#core/repositories/AccountVerificationRepo.ts';
import { pickImage } from '#core/screens/media/mediaScreens.tsx';
import { AsyncData } from '#core/widgets/AsyncData.ts';
import { FormScreen } from '#core/widgets/forms/FormScreen.tsx';
import { PictureRow } from '#core/widgets/forms/PictureRow.tsx';
import { DigitsRow } from '#core/widgets/forms/TextRow.tsx';
import { Card } from '#core/widgets/frames/Card.tsx';
import { FeeRow } from '#core/widgets/payment/FeeRow.tsx';
import { useFormDraft } from '#core/widgets/useFormDraft.ts';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import { AccountVerificationProvider, numberLength } from './AccountVerificationProvider.ts';

/** Form to request the verification of an account by an uploaded document, for a fee. */
export const AccountVerificationScreen = observer(function AccountVerificationScreen() {
  const screen = useEntry();
  const [request] = useFormDraft('verification', screen.close, (close) => new AccountVerificationProvider(close));
  const { value: fee } = useStateObject(() => new AsyncData(() => AccountVerificationRepo.instance.getPrice()));
  return (
    <FormScreen title={tr('activate account')} submitLabel={tr('activate account')} onSubmit={request.verifyAccount}>
      <Card title={tr('verification_conditions')}>
        <p>{tr('verification_conditions_cont')}</p>
        {fee !== undefined && <FeeRow label={tr('AccountVerification')}>{priceText(fee)}</FeeRow>}
      </Card>
      <DigitsRow
        model={request}
        name="identificationNumber"
        label="identification_commercial_register"
        hint="write_identification_commercial_register"
        maxLength={numberLength}
        error={request.numberError}
      />
      <PictureRow
        model={request}
        name="identityImage"
        prompt="upload_identity_image"
        pickPicture={pickDocument}
        error={request.imageError}
      />
    </FormScreen>
  );
});

const pickDocument = () => pickImage({ isDocument: true });
