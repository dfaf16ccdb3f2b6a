import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { FilledButton } from '#core/widgets/buttons/FilledButton.tsx';
import { Form } from '#core/widgets/forms/Form.tsx';
import { RoundedContainer } from '#core/widgets/frames/RoundedContainer.tsx';
import { Logo } from '#core/widgets/Logo.tsx';
import styles from '../forms.module.css';
import { PhoneField } from '../phone/PhoneField.tsx';
import { LoginProvider } from './LoginProvider.ts';

export const LoginScreen = observer(function LoginScreen() {
  const { phone, login } = LoginProvider.instance;

  return (
    <Form className={styles.form} onSubmit={login}>
      <RoundedContainer className={styles.card}>
        <PhoneField number={phone} />
      </RoundedContainer>
      <FilledButton type="submit" className={styles.button} textSize={25}>
        {tr('auth_login_button')}
      </FilledButton>
      <footer className={styles.foot}>
        <Logo />
      </footer>
    </Form>
  );
});
