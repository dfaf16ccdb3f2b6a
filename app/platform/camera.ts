// Live access to the phone's camera. Callers must close the camera, or its indicator light stays on.

import { newId } from '#wire/newId.ts';

export type FlashMode = 'auto' | 'always' | 'off';

/** `isRefused` means that access was denied. Otherwise, there is no camera or the page was loaded without HTTPS. */
export class CameraError extends Error {
  constructor(readonly isRefused: boolean) {
    super(isRefused ? 'Access to the camera was denied.' : 'There is no camera.');
  }
}

/** Prefers the back camera. */
const videoConstraints: MediaTrackConstraints = {
  facingMode: 'environment',
  width: { ideal: 1920 },
  height: { ideal: 1080 },
};

/** Mean brightness, from 0 to 255, below which a photo needs the flash. */
const maxDarkBrightness = 45;
/** How long a camera takes to adapt its exposure to the flash, in milliseconds. */
const flashAdaptationMs = 600;

export async function openCamera({ sound = false } = {}): Promise<Camera> {
  if (!navigator.mediaDevices) throw new CameraError(false);
  try {
    return new Camera(await navigator.mediaDevices.getUserMedia({ video: videoConstraints, audio: sound }));
  } catch (error) {
    const reason = error instanceof Error ? error.name : '';
    if (sound && (await canOpenWithoutSound(reason))) return openCamera();
    throw new CameraError(reason === 'NotAllowedError');
  }
}

/** Whether opening the camera may have failed only because of the microphone. */
async function canOpenWithoutSound(reason: string): Promise<boolean> {
  // Retry without sound, because the browser does not say whether the camera or the microphone is missing.
  if (reason === 'NotFoundError') return true;
  return (await isPermissionDenied('microphone')) && !(await isPermissionDenied('camera'));
}

async function isPermissionDenied(name: PermissionName): Promise<boolean> {
  const permission = await navigator.permissions?.query({ name }).catch(() => undefined);
  return permission?.state === 'denied';
}

export class Camera {
  private readonly preview = document.createElement('video');
  /** Resolves when the phone stops the camera, for example because of a call. */
  readonly ended: Promise<unknown>;
  /** Resolves when the preview shows its first picture, or if the phone stops the camera before that. */
  private readonly firstFrame: Promise<unknown>;
  private readonly track: MediaStreamTrack;

  constructor(readonly stream: MediaStream) {
    this.track = stream.getVideoTracks()[0] as MediaStreamTrack;
    this.ended = new Promise((resolve) => {
      this.track.onended = resolve;
    });
    const firstFrame = new Promise((resolve) => {
      this.preview.onloadeddata = resolve;
    });
    this.firstFrame = Promise.race([firstFrame, this.ended]);
    this.preview.muted = true;
    this.preview.autoplay = true;
    this.preview.playsInline = true;
    this.preview.srcObject = stream;
  }

  /** Shows the preview in an element and resumes it, because browsers pause a video that is removed from the page. */
  showIn(container: Element): void {
    container.replaceChildren(this.preview);
    // `play` fails if the camera is closed in the meantime.
    this.preview.play().catch(() => {});
  }

  get hasFlash(): boolean {
    const capabilities = this.track.getCapabilities?.();
    return capabilities !== undefined && 'torch' in capabilities && capabilities.torch === true;
  }

  /** Takes a photo of the current preview, with the flash if necessary. */
  async takePhoto(flash: FlashMode): Promise<File> {
    await this.turnFlashOn(flash);
    const { canvas } = this.drawPreview(this.preview.videoWidth, this.preview.videoHeight);
    await this.turnFlashOff();
    const photo = await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.95 });
    return new File([photo], `${newId()}.jpeg`, { type: photo.type });
  }

  /** Returns the central square of the preview, scaled to `length` pixels. Undefined while the preview is empty. */
  captureCenterSquare(length: number): ImageData | undefined {
    const { videoWidth: width, videoHeight: height } = this.preview;
    const side = Math.min(width, height);
    if (side === 0) return undefined;
    const context = new OffscreenCanvas(length, length).getContext('2d') as OffscreenCanvasRenderingContext2D;
    context.drawImage(this.preview, (width - side) / 2, (height - side) / 2, side, side, 0, 0, length, length);
    return context.getImageData(0, 0, length, length);
  }

  /** Switches the flash on if the mode or the darkness requires it. */
  async turnFlashOn(flash: FlashMode): Promise<void> {
    await this.firstFrame;
    if (!this.hasFlash || flash === 'off' || (flash === 'auto' && !this.isDark())) return;
    await this.setTorch(true);
    await new Promise((resolve) => setTimeout(resolve, flashAdaptationMs));
  }

  async turnFlashOff(): Promise<void> {
    if (this.hasFlash) await this.setTorch(false);
  }

  close(): void {
    for (const track of this.stream.getTracks()) track.stop();
    this.preview.srcObject = null;
  }

  private setTorch(torch: boolean): Promise<void> {
    return this.track.applyConstraints({ advanced: [{ torch } as MediaTrackConstraintSet] });
  }

  private isDark(): boolean {
    const { data } = this.drawPreview(16, 16).getImageData(0, 0, 16, 16);
    const colours = data.filter((_, index) => index % 4 < 3);
    return colours.reduce((sum, value) => sum + value, 0) / colours.length < maxDarkBrightness;
  }

  private drawPreview(width: number, height: number): OffscreenCanvasRenderingContext2D {
    const context = new OffscreenCanvas(width, height).getContext('2d') as OffscreenCanvasRenderingContext2D;
    context.drawImage(this.preview, 0, 0, width, height);
    return context;
  }
}
