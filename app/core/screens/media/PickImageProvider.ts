import { makeAutoObservable, observableRef } from 'mobx';
import { chooseFiles } from '#platform/fileInput.ts';
import { playSound } from '#platform/sound.ts';
import type { PickedFile } from '../../models/PickedFile.ts';
import shutter from '../../theme/sounds/shutter.mp3';
import { CameraState } from './CameraState.ts';
import { cropImage } from './cropImage.tsx';
import { ImageProcessing } from './ImageProcessing.ts';
import { PhotoWork } from './PhotoWork.ts';
import { sayNotAdded } from './sayNotAdded.ts';

/** A photo is taken or chosen, cropped, looked at once more and confirmed. */
export class PickImageProvider {
  readonly camera = new CameraState();
  /** What there is to look at. Without it the camera shows. */
  image: PickedFile | undefined;
  readonly #work = new PhotoWork();
  readonly #close: (image: PickedFile) => void;

  constructor(close: (image: PickedFile) => void) {
    this.#close = close;
    makeAutoObservable(this, { camera: false, image: observableRef }, { autoBind: true });
  }

  get isBusy(): boolean {
    return this.#work.isUnderWay;
  }

  start(): void {
    void this.camera.start();
  }

  dispose(): void {
    this.camera.dispose();
  }

  async takePhoto(): Promise<void> {
    const { camera, flash } = this.camera;
    // Without one in the app, the phone's own takes its place.
    if (!camera) return this.choose({ camera: true });
    playSound(shutter);
    await this.#work.run(async () => this.crop(await camera.takePhoto(flash)));
  }

  async choose({ camera = false } = {}): Promise<void> {
    const [image] = await chooseFiles({ kinds: ['picture'], camera });
    if (!image) return;
    await this.#work.run(async () => {
      await ImageProcessing.instance.check(image);
      this.show(image);
      await this.crop(image);
    });
  }

  show(image: PickedFile | undefined): void {
    this.image = image;
  }

  /** What cannot be shown is no picture to this browser. */
  refuse(): void {
    this.show(undefined);
    sayNotAdded('image');
  }

  confirm(): Promise<void> {
    return this.#work.run(async () => {
      const { image } = this;
      if (!image) return;
      const { instance } = ImageProcessing;
      this.#close(instance.isMarked(image) ? image : await instance.addWatermark(image));
    });
  }

  /** Left without an answer, the photo stays as it is. */
  private async crop(photo: PickedFile): Promise<void> {
    const area = await cropImage(photo, '3:2');
    if (area) this.show(await ImageProcessing.instance.addWatermark(photo, area));
  }
}
