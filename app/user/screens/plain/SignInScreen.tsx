import { observer } from 'mobx-react-lite';
import { type FormEvent, useState } from 'react';
import { tr } from '#core/localization/tr.ts';
import { navigateNamedRemoveUntil } from '#core/navigation/navigation.ts';
import { save } from '#core/navigation/save.tsx';
import { UsersRepo } from '#core/repositories/UsersRepo.ts';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import { FilledButton } from '#core/widgets/buttons/FilledButton.tsx';
import { UnfilledButton } from '#core/widgets/buttons/UnfilledButton.tsx';
import { RoundedTextField } from '#core/widgets/fields/RoundedTextField.tsx';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';
import { RoundedContainer } from '#core/widgets/frames/RoundedContainer.tsx';
import { identity } from '#platform/identity.ts';
import styles from './plain.module.css';

/** Signs in with a token that the console gives out for a person. */
export const SignInScreen = observer(function SignInScreen() {
  const [token, setToken] = useState('');

  function submit(event: FormEvent) {
    event.preventDefault();
    void save(() => signIn(token.trim()), {
      saved: ({ isBlocked }) => navigateNamedRemoveUntil(isBlocked ? '/BlockedUserScreen' : '/HomeScreen'),
    });
  }

  return (
    <BaseScaffold title={tr('auth_login_button')}>
      <form className={styles.page} onSubmit={submit}>
        <RoundedContainer className={styles.card}>
          <RoundedTextField
            label={tr('one_time_token')}
            value={token}
            onChange={setToken}
            dir="ltr"
            autoComplete="off"
          />
          <FilledButton type="submit" textSize={20} disabled={!token.trim()}>
            {tr('auth_login_button')}
          </FilledButton>
        </RoundedContainer>
        <UnfilledButton onClick={() => navigateNamedRemoveUntil('/HomeScreen')}>
          {tr('auth_skip_button')}
        </UnfilledButton>
      </form>
    </BaseScaffold>
  );
});

async function signIn(token: string): Promise<{ isBlocked: boolean }> {
  await identity.signIn(token);
  await UsersRepo.instance.setUserDeviceId();
  const user = await UsersRepo.instance.getAppUser(identity.uid as string);
  SettingsProvider.instance.setAppUser(user);
  return { isBlocked: user?.isBlocked === true };
}
