import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import type { FirestoreTicket } from '#core/models/FirestoreTicket.ts';
import { openSheet } from '#core/navigation/navigation.ts';
import { ChoicesList } from '#core/widgets/choices/ChoicesList.tsx';
import { RoundedContainer } from '#core/widgets/frames/RoundedContainer.tsx';
import { SettingsItem } from '#core/widgets/frames/SettingsItem.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { nameOf } from './nameOf.ts';
import styles from './TicketDataItem.module.css';

interface Props {
  title: string;
  choices: FirestoreTicket[];
  chosen: FirestoreTicket | undefined;
  choose: (choice: FirestoreTicket) => void;
}

/** Something about a ticket that is chosen from a list. */
export const TicketDataItem = observer(function TicketDataItem({ title, choices, chosen, choose }: Props) {
  async function ask() {
    const id = await openSheet<string>((sheet) => (
      <ChoicesList
        className={styles.choices}
        items={choices.map((choice) => ({ value: choice.id ?? '', label: nameOf(choice) ?? '' }))}
        value={chosen?.id}
        onChange={sheet.close}
      />
    )).result;
    const choice = choices.find((one) => one.id === id);
    if (choice) choose(choice);
  }

  return (
    <RoundedContainer className={styles.item}>
      <SettingsItem
        title={title}
        trailing={
          <>
            {nameOf(chosen) ?? tr('unselected')}
            <Icon name="caret-down" color="hint" size={12} />
          </>
        }
        onTap={ask}
      />
    </RoundedContainer>
  );
});
