import { tr } from '../../../localization/tr.ts';
import { FeedbackService } from '../../../services/FeedbackService.tsx';
import { Icon } from '../../../widgets/icons/Icon.tsx';

const showSuccess = (title: string, desc: string) =>
  FeedbackService.instance.showMessage({ kind: 'done', title, desc });

const showFailure = (title: string, desc?: string) =>
  FeedbackService.instance.showMessage({
    kind: 'failure',
    header: <Icon name="states/failure" color="danger" />,
    title,
    desc,
    button: tr('okey'),
  });

/** Dialogs for the outcomes of saving a card. */
export const cardDialogs = {
  added: () => showSuccess(tr('credit_card_added'), tr('credit_card_added_msg')),
  edited: () => showSuccess(tr('card_edited'), tr('card_edited_msg')),
  'saved-before': () => showFailure(tr('card_not_added'), tr('card_not_added_msg')),
  'not-valid': () => showFailure(tr('card_not_valid')),
  'not-updated': () => showFailure(tr('card_not_updated'), tr('card_not_updated_msg')),
};
