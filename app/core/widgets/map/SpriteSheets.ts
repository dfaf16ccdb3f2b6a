import type { MarkerPicture } from './mapTypes.ts';

/** Width and height of a sheet in pixels. */
const sheetSize = 1024;
/** Maximum number of pixels on all sheets together. At 4 bytes per pixel, this is 64 MB, which a phone can spare. */
const maxPixels = 16 * 1024 * 1024;

type Sprite = { sheet: HTMLCanvasElement; x: number; y: number; width: number; height: number };

/**
 * Draws each marker picture once, on a few large canvases ("sheets"), and copies it from there to the map. Creating one
 * canvas for each of thousands of pictures would take seconds.
 */
export class SpriteSheets {
  private spritesByKey = new Map<string, Sprite>();
  /** Canvas pixels per CSS pixel. It is reduced if thousands of different pictures would exceed `maxPixels`. */
  private resolution = 1;
  private sheets: CanvasRenderingContext2D[] = [];
  private nextPosition = { x: 0, y: 0, rowHeight: 0 };

  /** Draws the pictures that are not on a sheet yet. Pictures from earlier calls are kept as long as there is room. */
  prepare(pictures: MarkerPicture[], pixelRatio: number) {
    const picturesByKey = new Map(pictures.map((picture) => [picture.key, picture]));
    let area = 0;
    for (const { width, height } of picturesByKey.values()) area += width * height;
    const resolution = Math.min(pixelRatio, Math.sqrt(maxPixels / area));
    if (resolution !== this.resolution || this.sheets.length * sheetSize ** 2 > maxPixels) this.clear(resolution);
    for (const picture of picturesByKey.values()) if (!this.spritesByKey.has(picture.key)) this.add(picture);
  }

  drawPicture(
    picture: MarkerPicture,
    context: CanvasRenderingContext2D,
    left: number,
    top: number,
    pixelRatio: number,
  ) {
    const { sheet, x, y, width, height } = this.spritesByKey.get(picture.key) as Sprite;
    const scale = pixelRatio / this.resolution;
    context.drawImage(sheet, x, y, width, height, left, top, width * scale, height * scale);
  }

  private clear(resolution: number) {
    this.resolution = resolution;
    this.spritesByKey.clear();
    this.sheets = [];
  }

  private add(picture: MarkerPicture) {
    const width = Math.ceil(picture.width * this.resolution);
    const height = Math.ceil(picture.height * this.resolution);
    const { context, x, y } = this.reserveSpace(width, height);
    context.save();
    context.beginPath();
    context.rect(x, y, width, height);
    context.clip();
    context.translate(x, y);
    context.scale(this.resolution, this.resolution);
    picture.draw(context);
    context.restore();
    this.spritesByKey.set(picture.key, { sheet: context.canvas, x, y, width, height });
  }

  /** Fills the sheets row by row, with a gap of one pixel between pictures. */
  private reserveSpace(width: number, height: number) {
    if (this.nextPosition.x + width > sheetSize)
      this.nextPosition = { x: 0, y: this.nextPosition.y + this.nextPosition.rowHeight, rowHeight: 0 };
    let context = this.sheets.at(-1);
    if (!context || this.nextPosition.y + height > sheetSize) {
      const sheet = Object.assign(document.createElement('canvas'), { width: sheetSize, height: sheetSize });
      context = sheet.getContext('2d') as CanvasRenderingContext2D;
      this.sheets.push(context);
      this.nextPosition = { x: 0, y: 0, rowHeight: 0 };
    }
    const { x, y, rowHeight } = this.nextPosition;
    this.nextPosition = { x: x + width + 1, y, rowHeight: Math.max(rowHeight, height + 1) };
    return { context, x, y };
  }
}
