import { makeAutoObservable, when } from 'mobx';
import decodeQR from 'qr/decode.js';
import { CameraState } from '#core/screens/media/CameraState.ts';

/** Interval between two scans, in milliseconds. */
const pause = 150;
/** Width and height of the scanned picture, in pixels. */
const size = 600;

interface Findings {
  found: (code: string) => void;
  /** The user has refused access to the camera, or there is none. */
  failed: (reason: CameraState['failure']) => void;
}

/** Scans the camera picture for the QR code of a campaign. */
export class Scanner {
  readonly camera = new CameraState();
  #timer: ReturnType<typeof setInterval> | undefined;
  #forget = () => {};
  readonly #findings: Findings;

  constructor(findings: Findings) {
    this.#findings = findings;
    makeAutoObservable(this, { camera: false }, { autoBind: true });
  }

  start(): void {
    void this.camera.start();
    this.#timer = setInterval(this.look, pause);
    this.#forget = when(
      () => this.camera.failure !== undefined,
      () => this.#findings.failed(this.camera.failure),
    );
  }

  dispose(): void {
    clearInterval(this.#timer);
    this.#forget();
    this.camera.dispose();
  }

  private look(): void {
    const picture = this.camera.camera?.readMiddle(size);
    const code = picture && read(picture);
    // The code of a campaign is a URL with the id after the equals sign. Other codes are ignored.
    if (code?.includes('=')) this.#findings.found(code);
  }
}

function read(picture: ImageData): string | undefined {
  try {
    return decodeQR(picture);
  } catch {
    // The picture contains no readable code.
    return undefined;
  }
}
