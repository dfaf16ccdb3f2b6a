import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { tr } from '../../localization/tr.ts';
import { navigateTo } from '../../navigation/navigation.ts';
import { UnfilledButton } from '../../widgets/buttons/UnfilledButton.tsx';
import { EntryPaymentScreen } from './paymentScreens.tsx';

export const Payment = observer(() => {
  const [answer, setAnswer] = useState('');
  const screen = (
    <EntryPaymentScreen
      amount={150}
      itemReference="campaigns/listing713"
      paymentCase="SpecialCampaign"
      itemNumber="RL00713"
    />
  );
  return (
    <>
      <UnfilledButton onClick={async () => setAnswer(`${await navigateTo<boolean>(screen).result}`)}>
        {tr('paying_fees')}
      </UnfilledButton>
      {answer}
    </>
  );
});
