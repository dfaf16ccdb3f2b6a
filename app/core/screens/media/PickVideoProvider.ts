import { makeAutoObservable, observableRef, reaction } from 'mobx';
import type { Camera } from '#platform/camera.ts';
import { chooseFiles } from '#platform/fileInput.ts';
import { getDurationMs } from '#platform/player.ts';
import { type Recording, startRecording } from '#platform/recorder.ts';
import { tr } from '../../localization/tr.ts';
import type { PickedFile } from '../../models/PickedFile.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';
import { CameraState } from './CameraState.ts';
import { maxVideoSeconds } from './maxVideoSeconds.ts';
import { showFileRejected } from './showFileRejected.ts';

/** State of the screen for recording or picking a video and confirming it. */
export class PickVideoProvider {
  readonly camera = new CameraState({ sound: true });
  /** The video that the user must confirm. While it is undefined, the screen shows the camera. */
  video: PickedFile | undefined;
  /** Length of the current recording. Undefined while nothing is being recorded. */
  seconds: number | undefined;
  #recording: Recording | undefined;

  constructor() {
    makeAutoObservable(this, { camera: false, video: observableRef }, { autoBind: true });
  }

  get isRecording(): boolean {
    return this.seconds !== undefined;
  }

  start(): void {
    void this.camera.start();
  }

  /** Closes the camera, which also stops a running recording. */
  dispose(): void {
    this.camera.dispose();
  }

  async startOrStop(): Promise<void> {
    const { camera } = this.camera;
    if (this.isRecording) this.#recording?.stop();
    else if (camera) await this.record(camera);
    // If the app has no access to the camera, open the phone's camera app instead.
    else await this.choose({ camera: true });
  }

  async choose({ camera = false } = {}): Promise<void> {
    const [video] = await chooseFiles({ kinds: ['video'], camera });
    if (!video) return;
    try {
      // Recordings can run slightly over the limit, so allow one extra second.
      if ((await getDurationMs(video)) <= (maxVideoSeconds + 1) * 1000) this.show(video);
      else this.showTooLong();
    } catch {
      showFileRejected('video');
    }
  }

  show(video: PickedFile | undefined): void {
    this.video = video;
  }

  private async record(camera: Camera): Promise<void> {
    this.setSeconds(0);
    const stopFollowingFlash = reaction(
      () => this.camera.flash,
      async (flash) => {
        // `turnFlashOn` does nothing if the new mode is "off", so always switch the flash off first.
        await camera.turnFlashOff();
        await camera.turnFlashOn(flash);
      },
    );
    try {
      await camera.turnFlashOn(this.camera.flash);
      const video = await this.recordVideo(camera);
      // Ignore the empty recording that two quick taps produce.
      if (video.size > 0) this.show(video);
    } catch {
      showFileRejected('video');
    }
    stopFollowingFlash();
    this.setSeconds(undefined);
    await camera.turnFlashOff();
  }

  private recordVideo({ stream }: Camera): Promise<PickedFile> {
    const recording = startRecording(stream);
    this.#recording = recording;
    const start = performance.now();
    const timer = setInterval(() => {
      const seconds = Math.round((performance.now() - start) / 1000);
      this.setSeconds(seconds);
      if (seconds >= maxVideoSeconds) recording.stop();
    }, 1000);
    return recording.file.finally(() => clearInterval(timer));
  }

  private setSeconds(seconds: number | undefined): void {
    this.seconds = seconds;
  }

  private showTooLong(): void {
    FeedbackService.instance.showMessage({ title: tr('video duration must not exceed 30 seconds') });
  }
}
