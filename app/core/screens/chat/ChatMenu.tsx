import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { openSheet } from '../../navigation/navigation.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';
import { MenuButton, type MenuItem } from '../../widgets/buttons/MenuButton.tsx';
import { Icon } from '../../widgets/icons/Icon.tsx';
import { RateBottomSheet } from '../../widgets/orders/RateBottomSheet.tsx';
import type { MessagesScreenProvider } from './MessagesScreenProvider.ts';

/** Menu for blocking the other user and, in a chat opened from an order, for rating them. */
export const ChatMenu = observer(function ChatMenu({ chat }: { chat: MessagesScreenProvider }) {
  const { blocking } = chat.rules;
  const items: MenuItem[] = [];
  if (chat.isFromOrder) items.push({ label: tr('rate_partner'), icon: 'states/star', onClick: () => rate(chat) });
  if (blocking) items.push({ label: tr(blocking), icon: 'ban', color: 'danger', onClick: chat.changeBlock });
  if (!items.length) return null;
  return (
    <MenuButton aria-label={tr('more_actions')} items={items}>
      <Icon name="ellipsis-vertical" size={20} />
    </MenuButton>
  );
});

/**
 * Lets the user rate the provider. Does not wait for the sheet to close, because the menu stays open until this
 * function returns.
 */
async function rate(chat: MessagesScreenProvider): Promise<void> {
  const { orderId, peer } = chat;
  if (await chat.canRate())
    openSheet((sheet) => (
      <RateBottomSheet orderId={orderId} revieweeId={peer?.uid ?? ''} close={() => sheet.close()} />
    ));
  else
    FeedbackService.instance.showMessage({
      header: <Icon name="states/sad" color="hint" />,
      title: tr("can't_rate"),
      desc: tr("can't_rate_msg"),
    });
}
