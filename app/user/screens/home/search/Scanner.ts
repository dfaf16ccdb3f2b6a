import { makeAutoObservable, when } from 'mobx';
import decodeQR from 'qr/decode.js';
import { CameraState } from '#core/screens/media/CameraState.ts';

const scanIntervalMs = 150;
/** Width and height of the scanned picture, in pixels. */
const pictureSize = 600;

interface ScannerCallbacks {
  found: (code: string) => void;
  /** Called if the user has refused access to the camera, or if the device has no camera. */
  failed: (reason: CameraState['failure']) => void;
}

/** Scans the camera picture for the QR code of an advertisement. */
export class Scanner {
  readonly camera = new CameraState();
  #timer: ReturnType<typeof setInterval> | undefined;
  #stopWatchingCamera = () => {};
  readonly #callbacks: ScannerCallbacks;

  constructor(callbacks: ScannerCallbacks) {
    this.#callbacks = callbacks;
    makeAutoObservable(this, { camera: false }, { autoBind: true });
  }

  start(): void {
    void this.camera.start();
    this.#timer = setInterval(this.scan, scanIntervalMs);
    this.#stopWatchingCamera = when(
      () => this.camera.failure !== undefined,
      () => this.#callbacks.failed(this.camera.failure),
    );
  }

  dispose(): void {
    clearInterval(this.#timer);
    this.#stopWatchingCamera();
    this.camera.dispose();
  }

  private scan(): void {
    const picture = this.camera.camera?.captureCenterSquare(pictureSize);
    const code = picture && decode(picture);
    // The QR code of an advertisement is a URL with the id after an equals sign. Ignore other QR codes.
    if (code?.includes('=')) this.#callbacks.found(code);
  }
}

function decode(picture: ImageData): string | undefined {
  try {
    return decodeQR(picture);
  } catch {
    // The picture contains no readable code.
    return undefined;
  }
}
