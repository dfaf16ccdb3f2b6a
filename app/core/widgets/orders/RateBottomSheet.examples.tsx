import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { openSheet } from '../../navigation/navigation.ts';
import { UnfilledButton } from '../buttons/UnfilledButton.tsx';
import { RoundedContainer } from '../frames/RoundedContainer.tsx';
import { RateBottomSheet } from './RateBottomSheet.tsx';

/** A finished order of the first user in the seed data. */
const order = { orderId: 'order600', revieweeId: 'abdullahalshehri', requestAdId: '600' };

export const OfAStoredOrder = observer(() => (
  <UnfilledButton onClick={() => openSheet((sheet) => <RateBottomSheet {...order} close={() => sheet.close()} />)}>
    {tr('rate_partner')}
  </UnfilledButton>
));

export const OnAPage = () => (
  <RoundedContainer style={{ overflow: 'hidden' }}>
    <RateBottomSheet {...order} close={() => {}} />
  </RoundedContainer>
);
