import { makeAutoObservable, when } from 'mobx';
import decodeQR from 'qr/decode.js';
import { CameraState } from '#core/screens/media/CameraState.ts';

/** Between two looks, in milliseconds. */
const pause = 150;
/** Of the picture that is searched for a code, in pixels a side. */
const size = 600;

interface Findings {
  found: (code: string) => void;
  /** The camera was refused, or there is none. */
  failed: (reason: CameraState['failure']) => void;
}

/** Looks through the camera for the QR code of an advertisement. */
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
    // Behind it stands the id. Codes of other things have none.
    if (code?.includes('=')) this.#findings.found(code);
  }
}

function read(picture: ImageData): string | undefined {
  try {
    return decodeQR(picture);
  } catch {
    // There is none in it, or it is blurred.
    return undefined;
  }
}
