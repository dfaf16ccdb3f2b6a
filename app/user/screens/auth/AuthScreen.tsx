import clsx from 'clsx';
import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { Heading } from '#core/navigation/Heading.tsx';
import { LanguageSwitch } from '#core/screens/language/LanguageSwitch.tsx';
import { ButtonFrame } from '#core/widgets/buttons/ButtonFrame.tsx';
import { BackgroundImageEnd, BackgroundScreen } from '#core/widgets/frames/BackgroundScreen.tsx';
import { DynamicButton } from '#core/widgets/toggles/DynamicButton.tsx';
import { SlidingPages } from '#core/widgets/toggles/SlidingPages.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import { AuthProvider } from './AuthProvider.ts';
import styles from './AuthScreen.module.css';
import { LoginScreen } from './login/LoginScreen.tsx';
import { SignUpScreen } from './signUp/SignUpScreen.tsx';

/** Sign-in screen. Login and sign-up are two pages that slide under a common header. */
export const AuthScreen = observer(function AuthScreen({ openedPage = 0 }: { openedPage?: 0 | 1 }) {
  const auth = useStateObject(() => new AuthProvider(openedPage));
  const isLogin = auth.openedPage === 0;

  const header = (
    <div className={styles.header}>
      <LanguageSwitch className={clsx(styles.corner, styles.language)} />
      <ButtonFrame className={clsx(styles.corner, styles.skip)} onClick={auth.skipAuth}>
        {tr('auth_skip_button')}
      </ButtonFrame>
      <div>
        <Heading>{tr(isLogin ? 'auth_login_title' : 'auth_sign_up_title')}</Heading>
        <p>{tr(isLogin ? 'auth_login_message' : 'auth_sign_up_message')}</p>
      </div>
      <DynamicButton labels={[tr('login'), tr('auth_sign_up_button')]} provider={auth} className={styles.toggle} />
    </div>
  );

  return (
    <BackgroundScreen imageHeight={215} imageOverlap={63} hasScrollingPages header={header}>
      <SlidingPages page={auth.currentPage} pageHeader={<BackgroundImageEnd />}>
        {[<LoginScreen key="login" />, <SignUpScreen key="signUp" />]}
      </SlidingPages>
    </BackgroundScreen>
  );
});
