import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { MenuButton } from '#core/widgets/buttons/MenuButton.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import type { AdvertiserDetailsScreenProvider } from './AdvertiserDetailsScreenProvider.ts';

const questions = { block_messages: 'block_messages_question', unblock: 'unblock_messages_question' } as const;

/** Menu to block or unblock messages between the viewer and the advertiser. */
export const AdvertiserMenu = observer(function AdvertiserMenu({ page }: { page: AdvertiserDetailsScreenProvider }) {
  const { blockAction, changeBlock } = page;
  if (!blockAction) return null;

  /** Blocks or unblocks the advertiser after a confirmation. */
  async function confirmBlockChange(blocking: keyof typeof questions) {
    const isSure = await FeedbackService.instance.confirm({
      header: <Icon name="ban" size={45} color="favourite" />,
      title: tr(blocking),
      titleColor: 'favourite',
      desc: tr(questions[blocking]),
      yes: tr('yes'),
      okBtnColor: 'favourite',
      dismissOnBackKeyPress: false,
      dismissOnTouchOutside: false,
    });
    if (isSure) await changeBlock();
  }

  return (
    <MenuButton
      aria-label={tr('more_actions')}
      items={[
        {
          label: tr(blockAction),
          icon: 'ban',
          color: 'favourite',
          // Do not return the promise, because the menu would stay open until it settles.
          onClick: () => void confirmBlockChange(blockAction),
        },
      ]}
    >
      <Icon name="ellipsis-vertical" size={20} />
    </MenuButton>
  );
});
