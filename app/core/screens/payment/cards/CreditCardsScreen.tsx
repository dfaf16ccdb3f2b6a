import { observer } from 'mobx-react-lite';
import { tr } from '../../../localization/tr.ts';
import { navigateTo } from '../../../navigation/navigation.ts';
import { BottomFooterButton } from '../../../widgets/buttons/BottomFooterButton.tsx';
import { ButtonFrame } from '../../../widgets/buttons/ButtonFrame.tsx';
import { BaseScaffold } from '../../../widgets/frames/BaseScaffold.tsx';
import { Icon } from '../../../widgets/icons/Icon.tsx';
import { useStateObject } from '../../../widgets/useStateObject.ts';
import type { EntryPaymentScreenProvider } from '../EntryPaymentScreenProvider.ts';
import { PaymentFeesMountItem } from '../PaymentFeesMountItem.tsx';
import styles from './CreditCardBody.module.css';
import { CreditCardBody } from './CreditCardBody.tsx';
import { CreditCardsScreenProvider } from './CreditCardsScreenProvider.ts';
import { MyEditableCardsScreen } from './MyEditableCardsScreen.tsx';

/** Lets the user pay a fee with a saved card. */
export const CreditCardsScreen = observer(function CreditCardsScreen({
  payment,
}: {
  payment: EntryPaymentScreenProvider;
}) {
  const state = useStateObject(() => new CreditCardsScreenProvider());
  const sourceId = state.selectedCard?.id;
  return (
    <BaseScaffold
      title={tr('my_cards')}
      action={
        <ButtonFrame aria-label={tr('edit')} onClick={() => navigateTo(<MyEditableCardsScreen />)}>
          <Icon name="account/edit" size={22} />
        </ButtonFrame>
      }
      footer={
        <BottomFooterButton onClick={sourceId === undefined ? undefined : () => payment.payByCard(sourceId)}>
          {tr('comp_payment')}
        </BottomFooterButton>
      }
    >
      <CreditCardBody state={state}>
        <div className={styles.fees}>
          <PaymentFeesMountItem payment={payment} />
        </div>
      </CreditCardBody>
    </BaseScaffold>
  );
});
