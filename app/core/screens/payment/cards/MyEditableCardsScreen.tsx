import { observer } from 'mobx-react-lite';
import { tr } from '../../../localization/tr.ts';
import { BaseScaffold } from '../../../widgets/frames/BaseScaffold.tsx';
import { useStateObject } from '../../../widgets/useStateObject.ts';
import { CreditCardBody } from './CreditCardBody.tsx';
import { CreditCardsScreenProvider } from './CreditCardsScreenProvider.ts';

export const MyEditableCardsScreen = observer(function MyEditableCardsScreen() {
  const state = useStateObject(() => new CreditCardsScreenProvider());
  return (
    <BaseScaffold title={tr('my_cards')}>
      <CreditCardBody state={state} isEditable />
    </BaseScaffold>
  );
});
