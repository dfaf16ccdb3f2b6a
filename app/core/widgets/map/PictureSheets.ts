import type { MarkerPicture } from './mapTypes.ts';

/** Width and height of a sheet in pixels. */
const sheetSide = 1024;
/** Maximum size of all sheets together: 64 MB, which a phone can spare. */
const mostPixels = 16 * 1024 * 1024;

type Place = { sheet: HTMLCanvasElement; x: number; y: number; width: number; height: number };

/**
 * A sprite sheet: each picture is drawn once, side by side with others on a few canvases, and then copied from there.
 * For thousands of pictures, creating one canvas each would take seconds.
 */
export class PictureSheets {
  private places = new Map<string, Place>();
  /** Canvas pixels per CSS pixel. It is reduced if thousands of different pictures would exceed `mostPixels`. */
  private sharpness = 1;
  private sheets: CanvasRenderingContext2D[] = [];
  private next = { x: 0, y: 0, row: 0 };

  /** Draws the pictures that are not on a sheet yet. Pictures from earlier calls are kept as long as there is room. */
  prepare(pictures: MarkerPicture[], pixelRatio: number) {
    const wanted = new Map(pictures.map((picture) => [picture.key, picture]));
    let area = 0;
    for (const { width, height } of wanted.values()) area += width * height;
    const sharpness = Math.min(pixelRatio, Math.sqrt(mostPixels / area));
    if (sharpness !== this.sharpness || this.sheets.length * sheetSide ** 2 > mostPixels) this.clear(sharpness);
    for (const picture of wanted.values()) if (!this.places.has(picture.key)) this.add(picture);
  }

  copy(picture: MarkerPicture, pen: CanvasRenderingContext2D, left: number, top: number, pixelRatio: number) {
    const { sheet, x, y, width, height } = this.places.get(picture.key) as Place;
    const scale = pixelRatio / this.sharpness;
    pen.drawImage(sheet, x, y, width, height, left, top, width * scale, height * scale);
  }

  private clear(sharpness: number) {
    this.sharpness = sharpness;
    this.places.clear();
    this.sheets = [];
  }

  private add(picture: MarkerPicture) {
    const width = Math.ceil(picture.width * this.sharpness);
    const height = Math.ceil(picture.height * this.sharpness);
    const { pen, x, y } = this.findRoom(width, height);
    pen.save();
    pen.beginPath();
    pen.rect(x, y, width, height);
    pen.clip();
    pen.translate(x, y);
    pen.scale(this.sharpness, this.sharpness);
    picture.draw(pen);
    pen.restore();
    this.places.set(picture.key, { sheet: pen.canvas, x, y, width, height });
  }

  /** Fills the sheets row by row, with a gap of one pixel between pictures. */
  private findRoom(width: number, height: number) {
    if (this.next.x + width > sheetSide) this.next = { x: 0, y: this.next.y + this.next.row, row: 0 };
    let pen = this.sheets.at(-1);
    if (!pen || this.next.y + height > sheetSide) {
      const sheet = Object.assign(document.createElement('canvas'), { width: sheetSide, height: sheetSide });
      pen = sheet.getContext('2d') as CanvasRenderingContext2D;
      this.sheets.push(pen);
      this.next = { x: 0, y: 0, row: 0 };
    }
    const { x, y, row } = this.next;
    this.next = { x: x + width + 1, y, row: Math.max(row, height + 1) };
    return { pen, x, y };
  }
}
