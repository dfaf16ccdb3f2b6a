import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import type { FirestoreTicket } from '../../models/FirestoreTicket.ts';
import { askForChoice } from '../../widgets/choices/askForChoice.tsx';
import { RequiredStar } from '../../widgets/forms/RequiredStar.tsx';
import { SettingsCard } from '../../widgets/frames/SettingsCard.tsx';
import { SettingsItem } from '../../widgets/frames/SettingsItem.tsx';
import { Icon } from '../../widgets/icons/Icon.tsx';
import { ticketChoiceName } from './ticketChoiceName.ts';

interface Props {
  title: string;
  choices: FirestoreTicket[];
  selectedChoice: FirestoreTicket | undefined;
  onSelect: (choice: FirestoreTicket) => void;
}

/** Form field for the category or the type of a ticket. Tapping it opens the list of choices. */
export const TicketDataItem = observer(function TicketDataItem({ title, choices, selectedChoice, onSelect }: Props) {
  async function openChoices() {
    const items = choices.map((choice) => ({ value: choice.id ?? '', label: ticketChoiceName(choice) ?? '' }));
    const id = await askForChoice(items, selectedChoice?.id);
    const choice = choices.find((one) => one.id === id);
    if (choice) onSelect(choice);
  }

  return (
    <SettingsCard>
      <SettingsItem
        title={
          <>
            {title}
            <RequiredStar required isFilled={selectedChoice !== undefined} />
          </>
        }
        trailing={
          <>
            {ticketChoiceName(selectedChoice) ?? tr('unselected')}
            <Icon name="caret-down" color="hint" size={12} />
          </>
        }
        onTap={openChoices}
      />
    </SettingsCard>
  );
});
