import { observer } from 'mobx-react-lite';
import { useId } from 'react';
import { tr } from '#core/localization/tr.ts';
import { useEntry } from '#core/navigation/EntryContext.ts';
import { BottomFooterButton } from '#core/widgets/buttons/BottomFooterButton.tsx';
import { ButtonFrame } from '#core/widgets/buttons/ButtonFrame.tsx';
import { FieldFrame } from '#core/widgets/forms/FieldFrame.tsx';
import { Form } from '#core/widgets/forms/Form.tsx';
import { RoundedTextField } from '#core/widgets/forms/RoundedTextField.tsx';
import { UploadImageWidget } from '#core/widgets/forms/UploadImageWidget.tsx';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';
import { RoundedContainer } from '#core/widgets/frames/RoundedContainer.tsx';
import { FileImage } from '#core/widgets/media/FileImage.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import { AccountVerificationProvider } from './AccountVerificationProvider.ts';
import styles from './AccountVerificationScreen.module.css';

/** People show a document, and pay for having it looked at. */
export const AccountVerificationScreen = observer(function AccountVerificationScreen() {
  const screen = useEntry();
  const form = useId();
  const request = useStateObject(() => new AccountVerificationProvider(screen.close));
  const { identificationNumber, numberError, identityImage, imageError } = request;

  return (
    <BaseScaffold
      title={tr('activate account')}
      footer={
        <BottomFooterButton type="submit" form={form}>
          {tr('activate account')}
        </BottomFooterButton>
      }
    >
      <Form id={form} className={styles.page} onSubmit={request.verifyAccount}>
        <RoundedContainer className={styles.card}>
          <h2>{tr('verification_conditions')}</h2>
          <p>{tr('verification_conditions_cont')}</p>
        </RoundedContainer>
        <RoundedContainer className={styles.card}>
          <RoundedTextField
            label={tr('identification_commercial_register')}
            placeholder={tr('write_identification_commercial_register')}
            inputMode="numeric"
            digitsOnly
            value={identificationNumber}
            onChange={request.setNumber}
            error={numberError}
          />
        </RoundedContainer>
        <FieldFrame error={imageError}>
          {identityImage ? (
            <ButtonFrame
              className={styles.picture}
              aria-label={tr('upload_identity_image')}
              onClick={request.uploadImage}
            >
              <FileImage file={identityImage} />
            </ButtonFrame>
          ) : (
            <UploadImageWidget onClick={request.uploadImage}>{tr('upload_identity_image')}</UploadImageWidget>
          )}
        </FieldFrame>
      </Form>
    </BaseScaffold>
  );
});
