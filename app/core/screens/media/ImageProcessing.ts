// Photos on their way from the phone into the app. Each step gives a new JPEG file, upright; the original stays as it is.
// All of them fail for a file that this browser cannot show as a picture.

import { type Area, editPicture } from '#platform/pictures.ts';
import { newId } from '#wire/newId.ts';
import type { PickedFile } from '../../models/PickedFile.ts';
import mark from '../../theme/art/logo/watermark.png';

export class ImageProcessing {
  static readonly instance = new ImageProcessing();

  private readonly finished = new WeakSet<PickedFile>();

  /** Whether it came out of here: with the platform's mark, unless that would cover words, as on a paper. */
  isFinished(photo: PickedFile): boolean {
    return this.finished.has(photo);
  }

  /** Marks the photo, or the part that is kept of it, whether it has a mark already or not. One with words gets none. */
  async finish(photo: PickedFile, { area, hasWords }: { area?: Area; hasWords?: boolean } = {}): Promise<PickedFile> {
    const stamped = await editPicture(photo, { area, mark: hasWords ? undefined : mark, quality: 0.9 });
    return this.noteFinished(fileOf(stamped, `${newId()}.jpeg`));
  }

  async crop(photo: PickedFile, area: Area): Promise<PickedFile> {
    return fileOf(await editPicture(photo, { area, quality: 0.9 }), photo.name);
  }

  /** Small enough to be sent over a phone's network, and with the platform's mark if it had none and has no words. */
  async compress(photo: PickedFile, { hasWords = false } = {}): Promise<PickedFile> {
    const stamp = hasWords || this.isFinished(photo) ? undefined : mark;
    const compressed = await editPicture(photo, { mark: stamp, quality: 0.5 });
    return this.noteFinished(fileOf(compressed, photo.name));
  }

  /** Fails for a photo that is broken, or cut off somewhere: it may show, and yet nothing can be made of it. */
  async check(photo: PickedFile): Promise<void> {
    await editPicture(photo, { longestSide: 1, quality: 0 });
  }

  /** For a list of several photos, which a phone cannot all hold at their full size. */
  async preview(photo: PickedFile): Promise<PickedFile> {
    return fileOf(await editPicture(photo, { longestSide: 320, quality: 0.7 }), photo.name);
  }

  private noteFinished(photo: PickedFile): PickedFile {
    this.finished.add(photo);
    return photo;
  }
}

const fileOf = (content: Blob, name: string): PickedFile => new File([content], name, { type: content.type });
