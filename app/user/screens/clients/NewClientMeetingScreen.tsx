import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { useEntry } from '#core/navigation/EntryContext.ts';
import { chooseMedia } from '#core/screens/media/chooseMedia.tsx';
import { FilesRow } from '#core/widgets/forms/FilesRow.tsx';
import { FormScreen } from '#core/widgets/forms/FormScreen.tsx';
import { SwitchRow } from '#core/widgets/forms/SwitchRow.tsx';
import { LongTextRow } from '#core/widgets/forms/TextRow.tsx';
import { Card } from '#core/widgets/frames/Card.tsx';
import { useFormDraft } from '#core/widgets/useFormDraft.ts';
import { NewClientMeetingScreenProvider } from './NewClientMeetingScreenProvider.ts';
import { ReminderField } from './ReminderField.tsx';

interface Props {
  clientId: string;
  clientName: string | undefined;
}

/** Form to add a note about a meeting with a client, and a file. Closes with true once the note is stored. */
export const NewClientMeetingScreen = observer(function NewClientMeetingScreen({ clientId, clientName }: Props) {
  const screen = useEntry<boolean>();
  const [meeting] = useFormDraft(
    `client ${clientId}`,
    () => screen.close(true),
    (close) => new NewClientMeetingScreenProvider(clientId, clientName, close),
  );

  return (
    <FormScreen
      title={tr('add_new_meeting')}
      submitLabel={tr('add')}
      canSend={meeting.isNextEnabled}
      onSubmit={meeting.createNewClientMeeting}
    >
      <LongTextRow
        model={meeting}
        name="description"
        label="last_client_contact"
        hint="type_here_last_client_contact"
      />
      <FilesRow model={meeting} name="files" prompt="client_pick_file" pickFiles={pickFile} />
      <SwitchRow model={meeting} name="reminder">
        {tr('need_reminder')}
      </SwitchRow>
      {meeting.reminder && (
        <Card>
          <ReminderField
            value={meeting.dateTime}
            onChange={meeting.setReminderTime}
            error={meeting.isReminderPast ? tr('reminder_is_past') : undefined}
          />
        </Card>
      )}
    </FormScreen>
  );
});

const pickFile = () => chooseMedia({ sources: ['gallery', 'file'], single: true });
