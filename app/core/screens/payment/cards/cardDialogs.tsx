import { tr } from '../../../localization/tr.ts';
import { FeedbackService } from '../../../services/FeedbackService.tsx';
import { Icon } from '../../../widgets/icons/Icon.tsx';

const good = (title: string, desc: string) => FeedbackService.instance.tell({ kind: 'done', title, desc });

const bad = (title: string, desc?: string) =>
  FeedbackService.instance.tell({
    kind: 'failure',
    header: <Icon name="states/failure" color="danger" />,
    title,
    desc,
    button: tr('okey'),
  });

/** Dialogs for the outcomes of saving a card. */
export const cardDialogs = {
  added: () => good(tr('credit_card_added'), tr('credit_card_added_msg')),
  edited: () => good(tr('card_edited'), tr('card_edited_msg')),
  'saved-before': () => bad(tr('card_not_added'), tr('card_not_added_msg')),
  'not-valid': () => bad(tr('card_not_valid')),
  'not-updated': () => bad(tr('card_not_updated'), tr('card_not_updated_msg')),
};
