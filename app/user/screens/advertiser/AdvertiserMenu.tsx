import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { openDialog } from '#core/navigation/navigation.ts';
import { MenuButton } from '#core/widgets/buttons/MenuButton.tsx';
import { CustomAlertDialog } from '#core/widgets/dialogs/CustomAlertDialog.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import type { AdvertiserDetailsScreenProvider } from './AdvertiserDetailsScreenProvider.ts';

const questions = { block_messages: 'block_messages_question', unblock: 'unblock_messages_question' } as const;

/** Whether messages from the advertiser get through. */
export const AdvertiserMenu = observer(function AdvertiserMenu({ page }: { page: AdvertiserDetailsScreenProvider }) {
  const { blocking, changeBlock } = page;
  if (!blocking) return null;

  /** The menu does not wait for the answer. */
  function ask(blocking: keyof typeof questions): void {
    openDialog(
      (question) => (
        <CustomAlertDialog
          picture={<Icon name="ban" size={45} color="danger" />}
          title={tr(blocking)}
          titleColor="danger"
          posBtnTxt={tr('yes')}
          posBtnColor="danger"
          posBtnPressed={() => {
            question.close();
            void changeBlock();
          }}
          negBtnTxt={tr('cancel')}
          negBtnPressed={() => question.close()}
        >
          {tr(questions[blocking])}
        </CustomAlertDialog>
      ),
      { dismissOnBackKeyPress: false, dismissOnTouchOutside: false },
    );
  }

  return (
    <MenuButton
      aria-label={tr('more_actions')}
      items={[{ label: tr(blocking), icon: 'ban', color: 'danger', onClick: () => ask(blocking) }]}
    >
      <Icon name="ellipsis-vertical" size={20} />
    </MenuButton>
  );
});
