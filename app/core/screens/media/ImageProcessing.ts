// Processes picked photos for upload. Each edit returns a new, upright JPEG file and leaves the original unchanged. All
// methods reject if the browser cannot decode the file as a picture.

import { type Area, editPicture } from '#platform/pictures.ts';
import { newId } from '#wire/newId.ts';
import type { PickedFile } from '../../models/PickedFile.ts';
import mark from '../../theme/art/logo/watermark.png';

export class ImageProcessing {
  static readonly instance = new ImageProcessing();

  private readonly finishedPhotos = new WeakSet<PickedFile>();

  /**
   * Whether the photo was returned by `finish` or `compress`. Such a photo needs no watermark: it already has one, or
   * it shows text that a watermark would cover.
   */
  isFinished(photo: PickedFile): boolean {
    return this.finishedPhotos.has(photo);
  }

  /** Crops the photo to `area`, if given, and adds the watermark unless `skipsWatermark` is set. */
  async finish(
    photo: PickedFile,
    { area, skipsWatermark }: { area?: Area; skipsWatermark?: boolean } = {},
  ): Promise<PickedFile> {
    const stamped = await editPicture(photo, { area, watermarkUrl: skipsWatermark ? undefined : mark, quality: 0.9 });
    return this.markFinished(fileOf(stamped, `${newId()}.jpeg`));
  }

  async crop(photo: PickedFile, area: Area): Promise<PickedFile> {
    return fileOf(await editPicture(photo, { area, quality: 0.9 }), photo.name);
  }

  /**
   * Compresses the photo for upload over a mobile network. Adds the watermark unless `skipsWatermark` is set or the
   * photo already has one.
   */
  async compress(photo: PickedFile, { skipsWatermark = false } = {}): Promise<PickedFile> {
    const stamp = skipsWatermark || this.isFinished(photo) ? undefined : mark;
    const compressed = await editPicture(photo, { watermarkUrl: stamp, quality: 0.5 });
    return this.markFinished(fileOf(compressed, photo.name));
  }

  /** Rejects if the photo is corrupt or truncated. Browsers may display such a photo but fail to process it. */
  async check(photo: PickedFile): Promise<void> {
    await editPicture(photo, { maxSide: 1, quality: 0 });
  }

  /** Creates a thumbnail. Phones do not have enough memory to show several photos at full size. */
  async preview(photo: PickedFile): Promise<PickedFile> {
    return fileOf(await editPicture(photo, { maxSide: 320, quality: 0.7 }), photo.name);
  }

  private markFinished(photo: PickedFile): PickedFile {
    this.finishedPhotos.add(photo);
    return photo;
  }
}

const fileOf = (content: Blob, name: string): PickedFile => new File([content], name, { type: content.type });
