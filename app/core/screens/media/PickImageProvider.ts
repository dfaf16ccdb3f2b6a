import { makeAutoObservable, observableRef } from 'mobx';
import { isIos } from '#platform/device.ts';
import { chooseFiles } from '#platform/fileInput.ts';
import { playSound } from '#platform/sound.ts';
import type { PickedFile } from '../../models/PickedFile.ts';
import shutter from '../../theme/sounds/shutter.mp3';
import { CameraState } from './CameraState.ts';
import { cropImage } from './cropImage.tsx';
import { ImageProcessing } from './ImageProcessing.ts';
import { MediaWork } from './MediaWork.ts';
import { sayNotAdded } from './sayNotAdded.ts';

/** State of the screen for taking or picking a photo, cropping it and confirming it. */
export class PickImageProvider {
  readonly camera = new CameraState();
  /** The photo to confirm. While it is absent, the screen shows the camera. */
  image: PickedFile | undefined;
  readonly #work = new MediaWork();
  #isDisposed = false;
  readonly #close: (image: PickedFile) => void;

  constructor(
    private readonly isPaper: boolean,
    close: (image: PickedFile) => void,
  ) {
    this.#close = close;
    makeAutoObservable<this, 'isPaper'>(
      this,
      { camera: false, image: observableRef, isPaper: false },
      { autoBind: true },
    );
  }

  get isBusy(): boolean {
    return this.#work.isUnderWay;
  }

  start(): void {
    void this.camera.start();
  }

  dispose(): void {
    this.#isDisposed = true;
    this.camera.dispose();
  }

  async takePhoto(): Promise<void> {
    const { camera, flash } = this.camera;
    // Without camera access in the app, open the phone's camera app instead.
    if (!camera) return this.choose({ camera: true });
    playSound(shutter);
    await this.#work.onPhotos(async () => this.crop(await camera.takePhoto(flash)));
  }

  async choose({ camera = false } = {}): Promise<void> {
    const [image] = await chooseFiles({ kinds: ['picture'], camera });
    if (!image) return;
    await this.#work.onPhotos(async () => {
      await ImageProcessing.instance.check(image);
      this.show(image);
      await this.crop(image);
    });
  }

  show(image: PickedFile | undefined): void {
    this.image = image;
  }

  /** Called when the browser cannot display the picked file. */
  refuse(): void {
    this.show(undefined);
    sayNotAdded('image');
  }

  confirm(): Promise<void> {
    return this.#work.onPhotos(async () => {
      const { image, isPaper } = this;
      if (!image) return;
      const { instance } = ImageProcessing;
      this.#close(instance.isFinished(image) ? image : await instance.finish(image, { hasWords: isPaper }));
    });
  }

  /** Asks the user to crop the photo. `image` stays unchanged if they go back. */
  private async crop(photo: PickedFile): Promise<void> {
    if (this.#isDisposed) return;
    const { isPaper } = this;
    const area = await cropImage(photo, isPaper || isIos ? 'original' : '3:2');
    if (area) this.show(await ImageProcessing.instance.finish(photo, { area, hasWords: isPaper }));
  }
}
