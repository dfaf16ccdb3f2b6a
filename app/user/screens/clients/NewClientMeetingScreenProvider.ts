import { makeAutoObservable, observableRef } from 'mobx';
import { AuthService } from '#core/data/AuthService.ts';
import type { OnProgress } from '#core/data/progress.ts';
import { tr } from '#core/localization/tr.ts';
import { ClientMeeting } from '#core/models/ClientMeeting.ts';
import type { PickedFile } from '#core/models/PickedFile.ts';
import { ClientsRepo } from '#core/repositories/ClientsRepo.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { save } from '#core/services/save.tsx';
import { Timestamp } from '#wire/values.ts';

export class NewClientMeetingScreenProvider {
  description = '';
  /** The attachment. At most one file. */
  files: PickedFile[] = [];
  /** Whether the user wants a reminder. */
  reminder = false;
  /** When to remind the user of the meeting. Stored as `reminderTime`. */
  dateTime: Date | undefined;
  /** Reminder time that `validate` has rejected as past. The form shows an error until the user picks another time. */
  private pastReminderTime: Date | undefined;
  readonly #clientId: string;
  readonly #clientName: string | undefined;
  readonly record = new ClientMeeting();
  /** In milliseconds since 1970. Not a `#` field, because those are not restored after a page reload. */
  private scheduledReminderMs: number | undefined;
  readonly #close: () => void;

  constructor(clientId: string, clientName: string | undefined, close: () => void) {
    this.#clientId = clientId;
    this.#clientName = clientName;
    this.#close = close;
    makeAutoObservable<this, 'pastReminderTime' | 'scheduledReminderMs'>(
      this,
      {
        record: false,
        files: observableRef,
        dateTime: observableRef,
        pastReminderTime: observableRef,
        scheduledReminderMs: false,
      },
      { autoBind: true },
    );
  }

  get isNextEnabled(): boolean {
    return this.description.trim() !== '' && this.files.length > 0 && (!this.reminder || this.dateTime !== undefined);
  }

  setReminderTime(time: Date | undefined): void {
    this.dateTime = time;
  }

  get isReminderPast(): boolean {
    return this.pastReminderTime !== undefined && this.pastReminderTime === this.dateTime;
  }

  /** Returns whether the form can be submitted. A reminder must be in the future, unless it is already scheduled. */
  validate(): boolean {
    const time = this.reminder ? this.dateTime?.getTime() : undefined;
    const isPast = time !== undefined && time !== this.scheduledReminderMs && time <= Date.now();
    this.pastReminderTime = isPast ? this.dateTime : undefined;
    return this.isNextEnabled && !this.isReminderPast;
  }

  /** Returns whether the meeting was stored. */
  async createNewClientMeeting(): Promise<boolean> {
    if (!this.validate()) return false;
    return save(this.store, {
      onSaved: () =>
        FeedbackService.instance.showMessage({
          kind: 'done',
          title: tr('new_meeting_added'),
          desc: tr('new_meeting_added_message'),
          onButtonClick: this.#close,
        }),
      onFailed: showAddFailed,
    });
  }

  /** Schedules the reminder before storing the meeting, so that every meeting with `reminderActive` has a reminder. */
  private async store(progress: OnProgress): Promise<boolean> {
    const uid = AuthService.instance.signedInUid();
    const time = (this.reminder && this.dateTime) || new Date();
    if (this.reminder && this.scheduledReminderMs !== time.getTime()) {
      const reminder = { uid, clientId: this.#clientId, clientName: this.#clientName, time };
      if (!(await ClientsRepo.instance.remindOfMeeting(reminder))) return false;
      this.scheduledReminderMs = time.getTime();
    }
    const meeting = Object.assign(this.record, {
      clientId: this.#clientId,
      description: this.description.trim(),
      reminderActive: this.reminder,
      reminderTime: Timestamp.fromDate(time),
      pickedFiles: this.files,
    });
    return ClientsRepo.instance.createNewClientMeeting(uid, meeting, progress);
  }
}

const showAddFailed = () =>
  FeedbackService.instance.showMessage({ kind: 'failure', title: tr("can't_add_meeting"), button: tr('okey') });
