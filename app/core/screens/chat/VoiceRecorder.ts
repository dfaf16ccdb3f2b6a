import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { reportCrash } from '#platform/crashReports.ts';
import { type Microphone, microphone, NoMicrophone } from '#platform/microphone.ts';
import { AuthService } from '../../data/AuthService.ts';
import { tr } from '../../localization/tr.ts';
import { ChatMessage } from '../../models/ChatMessage.ts';
import { MessagesRepo } from '../../repositories/MessagesRepo.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';
import { MessageItemProvider } from '../../widgets/chat/MessageItemProvider.ts';
import { showQeshToast } from '../../widgets/notices/showQeshToast.tsx';

/** In seconds. A clip ends with the first second that is more. */
const longest = 30;

/** A clip that was recorded and waits to be heard, sent or thrown away. */
export interface Clip {
  file: File;
  message: ChatMessage;
  /** Plays it. */
  item: MessageItemProvider;
}

/** Records a voice clip while a finger holds the microphone, and sends it. */
export class VoiceRecorder {
  isRecording = false;
  /** Of the recording, in whole seconds. */
  seconds = 0;
  clip: Clip | undefined;
  isSending = false;
  /** How many clips were sent from here. */
  sent = 0;
  readonly #conversationId: string;
  /** The press that records; a release ends it. */
  #press: object | undefined;
  #microphone: Microphone | undefined;
  #startedAt = 0;
  #ticking: ReturnType<typeof setInterval> | undefined;

  constructor(conversationId: string) {
    this.#conversationId = conversationId;
    makeAutoObservable(this, { clip: observableRef }, { autoBind: true });
  }

  /** The press that asks for the microphone records nothing, and so does one that ends before there is one. */
  async recordAudio(): Promise<void> {
    if (this.#press || this.clip) return;
    const press = {};
    this.#press = press;
    const isHeld = () => this.#press === press;
    let opened: Microphone | undefined;
    try {
      const mustAsk = await microphone.mustAsk();
      opened = await microphone.open();
      if (mustAsk && isHeld()) this.#press = undefined;
      if (isHeld()) await opened.record();
    } catch (error) {
      opened?.close();
      if (isHeld()) this.#press = undefined;
      if (error instanceof NoMicrophone)
        showQeshToast(tr('permission to access microphone was denied'), tr('insufficient permissions'), 'alert');
      else FeedbackService.instance.showFailure(error);
      return;
    }
    if (isHeld()) this.begin(opened);
    else opened.close();
  }

  /** The finger lifts, or the clip is as long as it may be. */
  async stopRecordingAudio(): Promise<void> {
    const recorded = this.#microphone;
    const durationInMilliSeconds = Math.round(performance.now() - this.#startedAt);
    this.end();
    if (!recorded) return;
    try {
      this.hold(await recorded.finish(), durationInMilliSeconds);
    } catch (error) {
      FeedbackService.instance.showFailure(error);
    }
  }

  clearAudio(): void {
    if (!this.clip) return;
    this.clip.item.dispose();
    URL.revokeObjectURL(this.clip.item.content);
    this.clip = undefined;
  }

  /** The clip stays until it is stored. */
  async sendAudio(): Promise<void> {
    const { clip } = this;
    if (!clip || this.isSending) return;
    this.isSending = true;
    try {
      await MessagesRepo.instance.sendChatMessage(clip.message, this.#conversationId, async () => ({
        messageContent: await MessagesRepo.instance.uploadFileToChat(clip.file, this.#conversationId),
      }));
      runInAction(() => {
        this.sent += 1;
      });
      this.clearAudio();
    } catch (error) {
      reportCrash(error);
      FeedbackService.instance.showErrorRawSnackBar({ title: 'not_sent', description: 'something_wrong_msg' });
    }
    runInAction(() => {
      this.isSending = false;
    });
  }

  /** The chat is left. What is being sent still arrives. */
  dispose(): void {
    const recorded = this.#microphone;
    this.end();
    recorded?.close();
    this.clip?.item.dispose();
  }

  private begin(opened: Microphone): void {
    this.#microphone = opened;
    this.#startedAt = performance.now();
    this.isRecording = true;
    this.seconds = 0;
    this.#ticking = setInterval(this.tick, 1000);
  }

  private tick(): void {
    this.seconds = Math.round((performance.now() - this.#startedAt) / 1000);
    if (this.seconds > longest) void this.stopRecordingAudio();
  }

  private end(): void {
    clearInterval(this.#ticking);
    this.#press = undefined;
    this.#microphone = undefined;
    this.isRecording = false;
  }

  private hold(file: File, durationInMilliSeconds: number): void {
    const about = { messageType: 'USER_VOICE', durationInMilliSeconds } as const;
    const heard = new ChatMessage({ ...about, messageContent: URL.createObjectURL(file) });
    const message = new ChatMessage({ ...about, senderId: AuthService.instance.signedInUid(), seen: false });
    this.clip = { file, message, item: new MessageItemProvider(heard) };
  }
}
