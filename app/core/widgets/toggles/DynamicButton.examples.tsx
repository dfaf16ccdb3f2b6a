import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { tr } from '../../localization/tr.ts';
import { DynamicButton } from './DynamicButton.tsx';
import { DynamicButtonScreenProvider } from './DynamicButtonScreenProvider.ts';

export const SignIn = observer(() => {
  const [provider] = useState(() => new DynamicButtonScreenProvider());
  return <DynamicButton labels={[tr('login'), tr('auth_sign_up_button')]} provider={provider} />;
});

export const OnTheSecondPage = observer(() => {
  const [provider] = useState(() => {
    const twoPages = new DynamicButtonScreenProvider();
    twoPages.changeToPage2();
    return twoPages;
  });
  return <DynamicButton labels={[tr('chat'), tr('service_details')]} provider={provider} />;
});
