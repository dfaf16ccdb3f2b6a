import { makeAutoObservable, runInAction } from 'mobx';
import { type Microphone, microphone, NoMicrophone } from '#platform/microphone.ts';
import { tr } from '../../localization/tr.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';
import { showQeshToast } from '../../widgets/notices/showQeshToast.tsx';
import { Outbox } from './Outbox.ts';
import { RecordedClip } from './RecordedClip.ts';

/** In seconds. A clip ends with the first second that is more. */
const longest = 30;

/** Records a voice clip while a finger holds the microphone, and sends it. */
export class VoiceRecorder {
  isRecording = false;
  /** Of the recording, in whole seconds. */
  seconds = 0;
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
    makeAutoObservable(this, {}, { autoBind: true });
  }

  get clip(): RecordedClip | undefined {
    return Outbox.instance.clipOf(this.#conversationId);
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
      const file = await recorded.finish();
      // Another press can have begun before the first clip was ready, which is the one that waits.
      if (!this.clip) Outbox.instance.holdClip(this.#conversationId, new RecordedClip(file, durationInMilliSeconds));
    } catch (error) {
      FeedbackService.instance.showFailure(error);
    }
  }

  clearAudio(): void {
    Outbox.instance.dropClip(this.#conversationId);
  }

  /** The clip stays until it is stored, also when the chat is left meanwhile. */
  async sendAudio(isFirst: boolean): Promise<void> {
    const { clip } = this;
    if (!clip || clip.isSending || !(await clip.send(this.#conversationId, isFirst))) return;
    if (this.clip === clip) this.clearAudio();
    runInAction(() => {
      this.sent += 1;
    });
  }

  /** The chat is left. A recording that is under way is given up. */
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
