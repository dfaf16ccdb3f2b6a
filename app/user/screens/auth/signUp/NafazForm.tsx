import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import nationalSignOn from '#core/theme/art/stand-ins/national-sign-on.svg';
import { FilledButton } from '#core/widgets/buttons/FilledButton.tsx';
import { RoundedContainer } from '#core/widgets/frames/RoundedContainer.tsx';
import { Logo } from '#core/widgets/Logo.tsx';
import forms from '../forms.module.css';
import styles from './NafazForm.module.css';
import { SignUpProvider } from './SignUpProvider.ts';

/** First page of the sign-up, with a button for the national sign-on, which confirms the user's identity. */
export const NafazForm = observer(function NafazForm() {
  return (
    <div className={forms.form}>
      <RoundedContainer className={styles.card}>
        <img src={nationalSignOn} alt="" />
        <p>{tr('nafazText')}</p>
      </RoundedContainer>
      <FilledButton className={forms.button} textSize={25} onClick={SignUpProvider.instance.loginByNafaz}>
        {tr('login')}
      </FilledButton>
      <footer className={forms.foot}>
        <Logo />
      </footer>
    </div>
  );
});
