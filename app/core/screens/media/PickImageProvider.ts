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
import { showFileRejected } from './showFileRejected.ts';

/** State of the screen for taking or picking a photo, cropping it and confirming it. */
export class PickImageProvider {
  readonly camera = new CameraState();
  /** The photo that the user must confirm. While it is undefined, the screen shows the camera. */
  image: PickedFile | undefined;
  readonly #work = new MediaWork();
  #isDisposed = false;
  readonly #close: (image: PickedFile) => void;

  constructor(
    private readonly isDocument: boolean,
    close: (image: PickedFile) => void,
  ) {
    this.#close = close;
    makeAutoObservable<this, 'isDocument'>(
      this,
      { camera: false, image: observableRef, isDocument: false },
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
    // If the app has no access to the camera, open the phone's camera app instead.
    if (!camera) return this.choose({ camera: true });
    playSound(shutter);
    await this.#work.runForPhotos(async () => this.crop(await camera.takePhoto(flash)));
  }

  async choose({ camera = false } = {}): Promise<void> {
    const [image] = await chooseFiles({ kinds: ['picture'], camera });
    if (!image) return;
    await this.#work.runForPhotos(async () => {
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
    showFileRejected('image');
  }

  confirm(): Promise<void> {
    return this.#work.runForPhotos(async () => {
      const { image, isDocument } = this;
      if (!image) return;
      const { instance } = ImageProcessing;
      this.#close(instance.isFinished(image) ? image : await instance.finish(image, { skipsWatermark: isDocument }));
    });
  }

  /** Asks the user to crop the photo. `image` stays unchanged if they go back. */
  private async crop(photo: PickedFile): Promise<void> {
    if (this.#isDisposed) return;
    const { isDocument } = this;
    const area = await cropImage(photo, isDocument || isIos ? 'original' : '3:2');
    if (area) this.show(await ImageProcessing.instance.finish(photo, { area, skipsWatermark: isDocument }));
  }
}
