// Pictures for map markers, drawn in code. All lengths are taken from the design, which was made for a phone with 2.5
// pixels per CSS pixel.

import { AppColors } from '../../theme/AppColors.ts';
import type { MapMarker, MarkerPicture } from './mapTypes.ts';

const cssPixelsPerDesignPixel = 1 / 2.5;

/** A bubble with a price, and a ring below it. Featured advertisements have a border. */
export function campaignMarkerBitmap(fill: string, label: string, textColor: string, scale = 1): MarkerPicture {
  const isSpecial = fill === AppColors.special || fill === AppColors.specialSeen;
  const border = isSpecial ? 2.5 : 0;
  const fontSize = label.length <= 8 ? 28 : label.length <= 11 ? 22.4 : 16.8;
  return createPicture(['campaign', fill, label, textColor, scale], isSpecial ? 125 : 120, 112, scale, (context) => {
    drawRing(context, fill);
    if (isSpecial) drawBox(context, AppColors.title, 0, 0, 125, 65, 15);
    drawBox(context, fill, border, border, 120, 60, 15);
    drawPointer(context, fill, 60, 40, 70);
    // Featured advertisements are yellow. White text on yellow is hard to read at regular weight.
    drawText(context, label, textColor, fontSize, border + 60, border + 30, isSpecial ? 500 : 400);
  });
}

/** A bubble with the name of a place, such as a city or region. A name with a line break has a smaller font size. */
export function cityMarkerBitmap(fill: string, scale: number, label: string, textColor: string): MarkerPicture {
  const lines = label.split('\n');
  const fontSize = lines.length > 1 ? 20 : 42;
  return createPicture(['city', fill, scale, label, textColor], 170, 100, scale, (context) => {
    drawBox(context, fill, 0, 0, 170, 80, 15);
    drawPointer(context, fill, 85, 70, 100);
    lines.forEach((line, index) => {
      drawText(context, line, textColor, fontSize, 85, 40 + (index - (lines.length - 1) / 2) * fontSize * 1.2);
    });
  });
}

/** A ring without a bubble. The space above the ring, where other markers have their bubble, stays empty. */
export function userPolygonMarkerBitmap(fill: string): MarkerPicture {
  return createPicture(['ring', fill], 120, 112, 1, (context) => drawRing(context, fill));
}

/** The close button of a paid ad. `x` and `y` are measured from the middle of the picture's bottom edge. */
const closeButton = { x: -25, y: -70, width: 55, height: 57 };

/** A paid ad: its image in a white frame, with a close button at the bottom edge. */
export async function adMarkerBitmap(address: string, { width, height }: Size): Promise<MarkerPicture> {
  const image = new Image();
  image.src = address;
  await image.decode();
  return createPicture(['ad', address, width, height], width, height + 30, 1, (context) => {
    drawBox(context, 'white', 19, 19, width - 38, height - 38, 16);
    drawImageCover(context, image, 19, 19, width - 38, height - 38);
    drawOutline(context, 'white', 25, 19, 19, width - 33, height - 33, 32);
    drawBox(
      context,
      'white',
      width / 2 + closeButton.x,
      height + 30 + closeButton.y,
      closeButton.width,
      closeButton.height,
      32,
    );
    drawCross(context, 'black', width / 2 + 2.5, height - 11, 10);
  });
}

/**
 * An invisible marker that receives the taps on a paid ad's close button. Give it the position of the ad, and list it
 * after the ad, so that it is on top.
 */
export const addCloseMarkerBitmap = (): Pick<MapMarker, 'picture' | 'anchor'> => ({
  picture: createPicture(['tab'], closeButton.width, closeButton.height, 1, () => {}),
  anchor: [-closeButton.x / closeButton.width, -closeButton.y / closeButton.height],
});

/** The dot at the user's location. */
export const ownPositionBitmap = () =>
  createPicture(['own'], 72, 72, 1, (context) => {
    drawDisc(context, '#4285f433', 36, 36, 36);
    drawDisc(context, 'white', 36, 36, 20);
    drawDisc(context, '#4285f4', 36, 36, 14);
  });

type Size = { width: number; height: number };
type Context = CanvasRenderingContext2D;

function createPicture(
  key: (string | number)[],
  width: number,
  height: number,
  scale: number,
  draw: (context: Context) => void,
): MarkerPicture {
  const cssScale = cssPixelsPerDesignPixel * scale;
  return {
    key: key.join('|'),
    width: width * cssScale,
    height: height * cssScale,
    draw(context) {
      context.scale(cssScale, cssScale);
      draw(context);
    },
  };
}

function drawText(
  context: Context,
  text: string,
  textColor: string,
  fontSize: number,
  x: number,
  y: number,
  weight = 400,
) {
  context.fillStyle = textColor;
  context.font = `${weight} ${fontSize}px Tajawal, system-ui, sans-serif`;
  context.direction = /\p{Script=Arabic}/u.test(text) ? 'rtl' : 'ltr';
  context.textAlign = 'center';
  context.textBaseline = 'middle';
  context.fillText(text, x, y);
}

function drawBox(context: Context, fill: string, x: number, y: number, width: number, height: number, radius: number) {
  context.fillStyle = fill;
  context.beginPath();
  context.roundRect(x, y, width, height, radius);
  context.fill();
}

function drawOutline(
  context: Context,
  color: string,
  lineWidth: number,
  ...[x, y, width, height, radius]: Parameters<Context['roundRect']>
) {
  context.strokeStyle = color;
  context.lineWidth = lineWidth;
  context.beginPath();
  context.roundRect(x, y, width, height, radius);
  context.stroke();
}

/** Scales the image to cover the rectangle and crops the rest, like `object-fit: cover`. */
function drawImageCover(
  context: Context,
  image: HTMLImageElement,
  x: number,
  y: number,
  width: number,
  height: number,
) {
  const scale = Math.max(width / image.width, height / image.height);
  const [sourceWidth, sourceHeight] = [width / scale, height / scale];
  const left = (image.width - sourceWidth) / 2;
  const top = (image.height - sourceHeight) / 2;
  context.drawImage(image, left, top, sourceWidth, sourceHeight, x, y, width, height);
}

function drawDisc(context: Context, fill: string, x: number, y: number, radius: number) {
  context.fillStyle = fill;
  context.beginPath();
  context.arc(x, y, radius, 0, 2 * Math.PI);
  context.fill();
}

function drawRing(context: Context, fill: string) {
  drawDisc(context, fill, 60, 93, 18);
  drawDisc(context, 'white', 60, 93, 13);
}

/** The triangle that points down from a bubble. */
function drawPointer(context: Context, fill: string, x: number, top: number, tip: number) {
  context.fillStyle = fill;
  context.beginPath();
  context.moveTo(x - 15, top);
  context.lineTo(x + 15, top);
  context.lineTo(x, tip);
  context.fill();
}

function drawCross(context: Context, color: string, x: number, y: number, armLength: number) {
  context.strokeStyle = color;
  context.lineWidth = 4;
  context.lineCap = 'round';
  context.beginPath();
  context.moveTo(x - armLength, y - armLength);
  context.lineTo(x + armLength, y + armLength);
  context.moveTo(x + armLength, y - armLength);
  context.lineTo(x - armLength, y + armLength);
  context.stroke();
}
