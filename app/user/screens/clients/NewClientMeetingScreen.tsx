import { observer } from 'mobx-react-lite';
import { useId } from 'react';
import { tr } from '#core/localization/tr.ts';
import { useEntry } from '#core/navigation/EntryContext.ts';
import { save } from '#core/navigation/save.tsx';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { BottomFooterButton } from '#core/widgets/buttons/BottomFooterButton.tsx';
import { Form } from '#core/widgets/forms/Form.tsx';
import { RoundedTextArea } from '#core/widgets/forms/RoundedTextArea.tsx';
import { UploadImageWidget } from '#core/widgets/forms/UploadImageWidget.tsx';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';
import { RoundedContainer } from '#core/widgets/frames/RoundedContainer.tsx';
import { UploadingFilesGridView } from '#core/widgets/media/UploadingFilesGridView.tsx';
import { SwitchRow } from '#core/widgets/toggles/SwitchRow.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import styles from './forms.module.css';
import { NewClientMeetingScreenProvider } from './NewClientMeetingScreenProvider.ts';
import { ReminderField } from './ReminderField.tsx';

interface Props {
  clientId: string;
  clientName: string | undefined;
}

/** Notes what was agreed with a client, with a file for the next time. It closes with true once that is stored. */
export const NewClientMeetingScreen = observer(function NewClientMeetingScreen({ clientId, clientName }: Props) {
  const screen = useEntry<boolean>();
  const form = useId();
  const meeting = useStateObject(() => new NewClientMeetingScreenProvider(clientId, clientName));
  const { change, files } = meeting;

  function add() {
    if (!meeting.check()) return;
    void save(meeting.createNewClientMeeting, {
      saved: () =>
        FeedbackService.instance.tell({
          kind: 'done',
          title: tr('new_meeting_added'),
          desc: tr('new_meeting_added_message'),
          next: () => screen.close(true),
        }),
      failed: sayThatItCannotBeAdded,
    });
  }

  return (
    <BaseScaffold
      title={tr('add_new_meeting')}
      footer={
        <BottomFooterButton type="submit" form={form} disabled={!meeting.isNextEnabled}>
          {tr('add')}
        </BottomFooterButton>
      }
    >
      <Form id={form} className={styles.page} onSubmit={add}>
        <RoundedContainer className={styles.card}>
          <RoundedTextArea
            label={tr('last_client_contact')}
            placeholder={tr('type_here_last_client_contact')}
            value={meeting.description}
            onChange={(description) => change({ description })}
          />
        </RoundedContainer>
        {files.length === 0 ? (
          <UploadImageWidget onClick={meeting.selectFiles}>{tr('client_pick_file')}</UploadImageWidget>
        ) : (
          <UploadingFilesGridView files={files} onRemove={() => change({ files: [] })} />
        )}
        <SwitchRow value={meeting.reminder} onChange={(reminder) => change({ reminder })}>
          {tr('need_reminder')}
        </SwitchRow>
        {meeting.reminder && (
          <RoundedContainer className={styles.card}>
            <ReminderField
              value={meeting.dateTime}
              onChange={(dateTime) => change({ dateTime })}
              error={meeting.isTooLate ? tr('reminder_is_past') : undefined}
            />
          </RoundedContainer>
        )}
      </Form>
    </BaseScaffold>
  );
});

const sayThatItCannotBeAdded = () =>
  FeedbackService.instance.tell({ kind: 'failure', title: tr("can't_add_meeting"), button: tr('okey') });
