import { observer } from 'mobx-react-lite';
import type { FormEvent } from 'react';
import { tr } from '#core/localization/tr.ts';
import { FilledButton } from '#core/widgets/buttons/FilledButton.tsx';
import { RoundedContainer } from '#core/widgets/frames/RoundedContainer.tsx';
import { Logo } from '#core/widgets/Logo.tsx';
import styles from '../forms.module.css';
import { PhoneField } from '../phone/PhoneField.tsx';
import { LoginProvider } from './LoginProvider.ts';

export const LoginScreen = observer(function LoginScreen() {
  const { phone, isChecked, login } = LoginProvider.instance;

  function submit(event: FormEvent) {
    event.preventDefault();
    void login();
  }

  return (
    <form className={styles.form} onSubmit={submit} noValidate>
      <RoundedContainer className={styles.card}>
        <PhoneField number={phone} isChecked={isChecked} />
      </RoundedContainer>
      <FilledButton type="submit" className={styles.button} textSize={25}>
        {tr('auth_login_button')}
      </FilledButton>
      <footer className={styles.foot}>
        <Logo />
      </footer>
    </form>
  );
});
