import { makeAutoObservable, runInAction } from 'mobx';
import { type Microphone, microphone, NoMicrophone } from '#platform/microphone.ts';
import { tr } from '../../localization/tr.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';
import { showQeshToast } from '../../widgets/notices/showQeshToast.tsx';
import { Outbox } from './Outbox.ts';
import { RecordedClip } from './RecordedClip.ts';

/** Maximum length of a clip in seconds. The recording stops in the first second after it. */
const longest = 30;

/** Records a voice clip while the microphone button is held, and sends it. */
export class VoiceRecorder {
  isRecording = false;
  /** Length of the current recording in whole seconds. */
  seconds = 0;
  /** Number of clips sent since the chat was opened. */
  sent = 0;
  readonly #conversationId: string;
  /** The current press of the button. Absent once it is released. */
  #press: object | undefined;
  #microphone: Microphone | undefined;
  #startedAt = 0;
  #ticking: ReturnType<typeof setInterval> | undefined;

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

  /** Called when the button is released or the clip has reached its maximum length. */
  async stopRecordingAudio(): Promise<void> {
    const recorded = this.#microphone;
    const durationInMilliSeconds = Math.round(performance.now() - this.#startedAt);
    this.end();
    if (!recorded) return;
    try {
      const file = await recorded.finish();
      // Another recording may have started before the first clip was ready. Only the first clip is kept.
      if (!this.clip) Outbox.instance.holdClip(this.#conversationId, new RecordedClip(file, durationInMilliSeconds));
    } catch (error) {
      FeedbackService.instance.showFailure(error);
    }
  }

  clearAudio(): void {
    Outbox.instance.dropClip(this.#conversationId);
  }

  /** Keeps the clip until it is stored, even if the chat is closed meanwhile. */
  async sendAudio(isFirst: boolean): Promise<void> {
    const { clip } = this;
    if (!clip || clip.isSending || !(await clip.send(this.#conversationId, isFirst))) return;
    if (this.clip === clip) this.clearAudio();
    runInAction(() => {
      this.sent += 1;
    });
  }

  /** Called when the chat is closed. A running recording is discarded. */
  dispose(): void {
    const recorded = this.#microphone;
    this.end();
    recorded?.close();
    this.clip?.item.pauseAudio();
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
}
