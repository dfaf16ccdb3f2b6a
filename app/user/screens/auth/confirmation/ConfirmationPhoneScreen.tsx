import clsx from 'clsx';
import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { useEntry } from '#core/navigation/EntryContext.ts';
import { Heading } from '#core/navigation/Heading.tsx';
import { ButtonFrame } from '#core/widgets/buttons/ButtonFrame.tsx';
import { FilledButton } from '#core/widgets/buttons/FilledButton.tsx';
import { TopBackButton } from '#core/widgets/buttons/TopBackButton.tsx';
import { Form } from '#core/widgets/forms/Form.tsx';
import { BackgroundScreen } from '#core/widgets/frames/BackgroundScreen.tsx';
import { RoundedContainer } from '#core/widgets/frames/RoundedContainer.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import forms from '../forms.module.css';
import { CodeField } from './CodeField.tsx';
import styles from './ConfirmationPhoneScreen.module.css';
import { ConfirmationPhoneScreenProvider } from './ConfirmationPhoneScreenProvider.ts';
import type { PendingSignIn } from './pendingSignIn.ts';

export const ConfirmationPhoneScreen = observer(function ConfirmationPhoneScreen(pendingSignIn: PendingSignIn) {
  const screen = useEntry();
  const state = useStateObject(() => new ConfirmationPhoneScreenProvider(pendingSignIn, screen.close));
  const { code, setCode, secondsLeft, canResend, confirmCode, resendCode } = state;

  const header = (
    <div className={styles.header}>
      <TopBackButton onClick={screen.goBack} />
      <span className={styles.badge}>
        <Icon name="comment-sms" size={27} />
      </span>
      <Heading>{tr('confirmation_phone_enter_code')}</Heading>
      <bdi dir="ltr">{pendingSignIn.user.phoneNumber}</bdi>
    </div>
  );

  return (
    <BackgroundScreen imageHeight={284} imageOverlap={16} header={header}>
      <Form className={clsx(forms.form, styles.page)} onSubmit={confirmCode}>
        <RoundedContainer className={forms.card}>
          <CodeField value={code} onChange={setCode} />
        </RoundedContainer>
        <FilledButton type="submit" className={forms.button} textSize={25}>
          {tr('confirmation_phone_confirm_button')}
        </FilledButton>
        <p className={styles.delay}>
          {tr('confirmation_phone_code_delay')} <bdi dir="ltr">( 0:{secondsLeft} )</bdi>
        </p>
        <ButtonFrame className={styles.resend} disabled={!canResend} onClick={resendCode}>
          {tr('confirmation_phone_resend')}
        </ButtonFrame>
      </Form>
    </BackgroundScreen>
  );
});
