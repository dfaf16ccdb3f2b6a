import { makeAutoObservable, runInAction } from 'mobx';
import { type Microphone, MicrophoneError, microphone } from '#platform/microphone.ts';
import { tr } from '../../localization/tr.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';
import { showQeshToast } from '../../widgets/notices/showQeshToast.tsx';
import { Outbox } from './Outbox.ts';
import { RecordedClip } from './RecordedClip.ts';

/** Maximum length of a clip in seconds. The recording stops when a clip becomes longer. */
const maxSeconds = 30;

/** Records a voice clip while the microphone button is held, and keeps the clip until the user sends or deletes it. */
export class VoiceRecorder {
  isRecording = false;
  /** Length of the current recording in whole seconds. */
  seconds = 0;
  /** Number of clips sent since the chat was opened. */
  sentClipCount = 0;
  readonly #conversationId: string;
  /** Identifies the current press of the microphone button. Cleared when the button is released. */
  #currentPress: object | undefined;
  #microphone: Microphone | undefined;
  #startedAt = 0;
  #timer: ReturnType<typeof setInterval> | undefined;

  constructor(conversationId: string) {
    this.#conversationId = conversationId;
    makeAutoObservable(this, {}, { autoBind: true });
  }

  get clip(): RecordedClip | undefined {
    return Outbox.instance.clipOf(this.#conversationId);
  }

  /**
   * Starts a recording. Nothing is recorded if the browser has to ask for permission first, or if the button is
   * released before the microphone is ready.
   */
  async recordAudio(): Promise<void> {
    if (this.#currentPress || this.clip) return;
    const press = {};
    this.#currentPress = press;
    const isHeld = () => this.#currentPress === press;
    let openedMicrophone: Microphone | undefined;
    try {
      const needsPrompt = await microphone.needsPrompt();
      openedMicrophone = await microphone.open();
      if (needsPrompt && isHeld()) this.#currentPress = undefined;
      if (isHeld()) await openedMicrophone.record();
    } catch (error) {
      openedMicrophone?.close();
      if (isHeld()) this.#currentPress = undefined;
      if (error instanceof MicrophoneError)
        showQeshToast(tr('permission to access microphone was denied'), tr('insufficient permissions'), 'alert');
      else FeedbackService.instance.showFailure(error);
      return;
    }
    if (isHeld()) this.onRecordingStarted(openedMicrophone);
    else openedMicrophone.close();
  }

  /** Called when the button is released or the clip has reached its maximum length. */
  async stopRecordingAudio(): Promise<void> {
    const activeMicrophone = this.#microphone;
    const durationInMilliSeconds = Math.round(performance.now() - this.#startedAt);
    this.resetRecording();
    if (!activeMicrophone) return;
    try {
      const file = await activeMicrophone.finish();
      // A chat can have only one unsent clip. If another recording was ready first, discard this one.
      if (!this.clip) Outbox.instance.setClip(this.#conversationId, new RecordedClip(file, durationInMilliSeconds));
    } catch (error) {
      FeedbackService.instance.showFailure(error);
    }
  }

  clearAudio(): void {
    Outbox.instance.dropClip(this.#conversationId);
  }

  /**
   * Sends the clip, even if the user closes the chat meanwhile. If sending fails, the clip is kept for a retry.
   * `isFirst` tells whether the clip is the first message of the chat.
   */
  async sendAudio(isFirst: boolean): Promise<void> {
    const { clip } = this;
    if (!clip || clip.isSending || !(await clip.send(this.#conversationId, isFirst))) return;
    if (this.clip === clip) this.clearAudio();
    runInAction(() => {
      this.sentClipCount += 1;
    });
  }

  /** Called when the chat is closed. A running recording is discarded. */
  dispose(): void {
    const activeMicrophone = this.#microphone;
    this.resetRecording();
    activeMicrophone?.close();
    this.clip?.item.pauseAudio();
  }

  private onRecordingStarted(openedMicrophone: Microphone): void {
    this.#microphone = openedMicrophone;
    this.#startedAt = performance.now();
    this.isRecording = true;
    this.seconds = 0;
    this.#timer = setInterval(this.tick, 1000);
  }

  private tick(): void {
    this.seconds = Math.round((performance.now() - this.#startedAt) / 1000);
    if (this.seconds > maxSeconds) void this.stopRecordingAudio();
  }

  private resetRecording(): void {
    clearInterval(this.#timer);
    this.#currentPress = undefined;
    this.#microphone = undefined;
    this.isRecording = false;
  }
}
