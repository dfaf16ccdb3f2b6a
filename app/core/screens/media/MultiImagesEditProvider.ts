import { makeAutoObservable, observableRef, observableShallow, when } from 'mobx';
import { fileKind } from '../../data/fileKind.ts';
import type { PickedFile } from '../../models/PickedFile.ts';
import { cropImage } from './cropImage.tsx';
import { ImageProcessing } from './ImageProcessing.ts';
import { MediaWork } from './MediaWork.ts';
import { showFileRejected } from './showFileRejected.ts';

const isPhoto = (file: PickedFile) => fileKind(file) === 'picture';

/**
 * State of the screen for reviewing picked files. Photos can be cropped and are compressed for upload.
 * Other files stay unchanged.
 */
export class MultiImagesEditProvider {
  selected: PickedFile | undefined;
  /** Thumbnails by photo. Each is added as soon as it is created. */
  readonly previews = new Map<PickedFile, PickedFile>();
  readonly #work = new MediaWork();
  /** Compressed versions by photo. Compression starts while the user is still reviewing the photos. */
  readonly #compressedPhotos = new WeakMap<PickedFile, Promise<PickedFile>>();
  private isFinishing = false;
  private isOpen = false;
  readonly #close: (files?: PickedFile[]) => void;

  constructor(
    public files: PickedFile[],
    private readonly skipsWatermark: boolean,
    close: (files?: PickedFile[]) => void,
  ) {
    this.#close = close;
    this.selected = files[0];
    makeAutoObservable<this, 'skipsWatermark'>(
      this,
      { skipsWatermark: false, files: observableRef, selected: observableRef, previews: observableShallow },
      { autoBind: true },
    );
  }

  get isBusy(): boolean {
    return this.#work.isUnderWay;
  }

  get canCrop(): boolean {
    return this.selected !== undefined && isPhoto(this.selected);
  }

  /** `preview` is absent for a photo until its thumbnail has been created. */
  get shownFiles(): { file: PickedFile; preview: PickedFile | undefined }[] {
    return this.files.map((file) => ({ file, preview: isPhoto(file) ? this.previews.get(file) : file }));
  }

  async start(): Promise<void> {
    this.isOpen = true;
    for (const file of this.files) {
      // Pause while `finish` runs. Only one photo is processed at a time, so thumbnails would delay `finish`.
      await when(() => !this.isFinishing);
      if (this.isOpen && isPhoto(file)) await this.addPreview(file);
    }
    // Ignore errors here. `finish` tries again and reports them.
    for (const file of this.files) if (this.isOpen && isPhoto(file)) await this.compressOnce(file).catch(() => {});
  }

  dispose(): void {
    this.isOpen = false;
  }

  select(file: PickedFile | undefined): void {
    this.selected = file;
  }

  crop(): Promise<void> {
    return this.#work.runForPhotos(async () => {
      const { selected } = this;
      const area = selected && (await cropImage(selected, 'original'));
      if (area) this.replace(selected, await ImageProcessing.instance.crop(selected, area));
    });
  }

  finish(): Promise<void> {
    this.isFinishing = true;
    return this.#work
      .runForPhotos(async () => {
        const finished: PickedFile[] = [];
        for (const file of this.files) {
          if (!this.isOpen) return;
          finished.push(isPhoto(file) ? await this.compressOnce(file) : file);
        }
        this.#close(finished);
        this.dispose();
      })
      .finally(this.resumePreviews);
  }

  private resumePreviews(): void {
    this.isFinishing = false;
  }

  private compressOnce(photo: PickedFile): Promise<PickedFile> {
    const compressed =
      this.#compressedPhotos.get(photo) ??
      ImageProcessing.instance.compress(photo, { skipsWatermark: this.skipsWatermark });
    this.#compressedPhotos.set(photo, compressed);
    compressed.catch(() => this.#compressedPhotos.delete(photo));
    return compressed;
  }

  private async addPreview(photo: PickedFile): Promise<void> {
    try {
      this.setPreview(photo, await ImageProcessing.instance.preview(photo));
    } catch {
      this.removeUnreadable(photo);
    }
  }

  private setPreview(photo: PickedFile, preview: PickedFile): void {
    this.previews.set(photo, preview);
  }

  private replace(photo: PickedFile, edited: PickedFile): void {
    this.files = this.files.map((file) => (file === photo ? edited : file));
    this.select(edited);
    void this.addPreview(edited);
  }

  /** Removes a photo that the browser cannot decode. The other files stay. */
  private removeUnreadable(photo: PickedFile): void {
    showFileRejected('image');
    this.files = this.files.filter((file) => file !== photo);
    if (this.selected === photo) this.select(this.files[0]);
    if (this.files.length === 0) this.#close();
  }
}
