import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import type { FirestoreTicket } from '../../models/FirestoreTicket.ts';
import { askForChoice } from '../../widgets/choices/askForChoice.tsx';
import { RequiredStar } from '../../widgets/forms/RequiredStar.tsx';
import { SettingsCard } from '../../widgets/frames/SettingsCard.tsx';
import { SettingsItem } from '../../widgets/frames/SettingsItem.tsx';
import { Icon } from '../../widgets/icons/Icon.tsx';
import { nameOf } from './nameOf.ts';

interface Props {
  title: string;
  choices: FirestoreTicket[];
  chosen: FirestoreTicket | undefined;
  choose: (choice: FirestoreTicket) => void;
}

/** Form field for the category or the type of a ticket. Tapping it opens the list of choices. */
export const TicketDataItem = observer(function TicketDataItem({ title, choices, chosen, choose }: Props) {
  async function openChoices() {
    const items = choices.map((choice) => ({ value: choice.id ?? '', label: nameOf(choice) ?? '' }));
    const id = await askForChoice(items, chosen?.id);
    const choice = choices.find((one) => one.id === id);
    if (choice) choose(choice);
  }

  return (
    <SettingsCard>
      <SettingsItem
        title={
          <>
            {title}
            <RequiredStar required isFilled={chosen !== undefined} />
          </>
        }
        trailing={
          <>
            {nameOf(chosen) ?? tr('unselected')}
            <Icon name="caret-down" color="hint" size={12} />
          </>
        }
        onTap={openChoices}
      />
    </SettingsCard>
  );
});
