import { makeAutoObservable, observableRef } from 'mobx';
import { type Camera, type FlashMode, NoCamera, openCamera } from '#platform/camera.ts';

const nextFlashMode = { auto: 'always', always: 'off', off: 'auto' } as const satisfies Record<FlashMode, FlashMode>;

/** The camera of one screen, as long as the screen is there. */
export class CameraState {
  /** Absent while it opens, and when there is none to open. */
  camera: Camera | undefined;
  failure: 'refused' | 'missing' | undefined;
  flash: FlashMode = 'auto';
  #opening = 0;
  readonly #options: { sound?: boolean };

  constructor(options: { sound?: boolean } = {}) {
    this.#options = options;
    makeAutoObservable(this, { camera: observableRef }, { autoBind: true });
  }

  get isOpening(): boolean {
    return !this.camera && !this.failure;
  }

  async start(): Promise<void> {
    const opening = ++this.#opening;
    try {
      const camera = await openCamera(this.#options);
      // The screen may have closed while the person was asked.
      if (opening === this.#opening) this.use(camera);
      else camera.close();
    } catch (error) {
      this.fail(error);
    }
  }

  dispose(): void {
    this.#opening += 1;
    this.camera?.close();
    this.camera = undefined;
  }

  switchFlashState(): void {
    this.flash = nextFlashMode[this.flash];
  }

  private use(camera: Camera): void {
    this.camera = camera;
    void camera.ended.then(this.start);
  }

  private fail(error: unknown): void {
    this.camera = undefined;
    this.failure = error instanceof NoCamera && error.isRefused ? 'refused' : 'missing';
  }
}
