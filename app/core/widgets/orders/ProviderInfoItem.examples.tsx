import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { AppProviderUser } from '../../models/AppProviderUser.ts';
import { openChat } from '../../screens/chat/openChat.ts';
import { ProviderInfoItem } from './ProviderInfoItem.tsx';

const reem = new AppProviderUser({
  fullName: 'ريم العسيري',
  phoneNumber: '+966500000012',
  ratingAsProvider: 4.5,
  isProviderVerified: true,
});

/** Opens a chat about an order from the seed data. */
export const Provider = observer(() => {
  const [isChatLoading, setIsChatLoading] = useState(false);
  async function chat() {
    setIsChatLoading(true);
    await openChat('reemalasiri', { orderId: 'order609' });
    setIsChatLoading(false);
  }
  return (
    <ProviderInfoItem
      user={reem}
      serviceName="التصميم الداخلي"
      offerPrice={4200}
      chatViaApp={chat}
      isChatLoading={isChatLoading}
    />
  );
});

export const ChatOpening = () => (
  <ProviderInfoItem user={reem} serviceName="التصميم الداخلي" chatViaApp={() => {}} isChatLoading />
);

export const NothingKnown = () => (
  <ProviderInfoItem user={new AppProviderUser()} serviceName={undefined} chatViaApp={() => {}} />
);
