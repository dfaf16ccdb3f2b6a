import { makeAutoObservable, observableRef } from 'mobx';
import { type Camera, CameraError, type FlashMode, openCamera } from '#platform/camera.ts';

const nextFlashMode = { auto: 'always', always: 'off', off: 'auto' } as const satisfies Record<FlashMode, FlashMode>;

/** Opens the camera for a screen and closes it when the screen is disposed. */
export class CameraState {
  /** Undefined while the camera is opening, and if it could not be opened. */
  camera: Camera | undefined;
  failure: 'refused' | 'missing' | undefined;
  flash: FlashMode = 'auto';
  #latestOpening = 0;
  readonly #options: { sound?: boolean };

  constructor(options: { sound?: boolean } = {}) {
    this.#options = options;
    makeAutoObservable(this, { camera: observableRef }, { autoBind: true });
  }

  get isOpening(): boolean {
    return !this.camera && !this.failure;
  }

  async start(): Promise<void> {
    const opening = ++this.#latestOpening;
    try {
      const camera = await openCamera(this.#options);
      // The screen may have closed while the browser asked for permission.
      if (opening === this.#latestOpening) this.setCamera(camera);
      else camera.close();
    } catch (error) {
      this.setFailure(error);
    }
  }

  dispose(): void {
    this.#latestOpening += 1;
    this.camera?.close();
    this.camera = undefined;
  }

  switchFlashState(): void {
    this.flash = nextFlashMode[this.flash];
  }

  private setCamera(camera: Camera): void {
    this.camera = camera;
    void camera.ended.then(this.start);
  }

  private setFailure(error: unknown): void {
    this.camera = undefined;
    this.failure = error instanceof CameraError && error.isRefused ? 'refused' : 'missing';
  }
}
