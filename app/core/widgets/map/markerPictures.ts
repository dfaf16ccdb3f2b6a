// Pictures for map markers, drawn in code. The function names and all lengths are taken from the design, which was made
// for a phone with 2.5 pixels per CSS pixel.

import { AppColors } from '../../theme/AppColors.ts';
import type { MapMarker, MarkerPicture } from './mapTypes.ts';

const pointsPerPixel = 1 / 2.5;

/** A bubble with a price, and a ring below it. Special offers have a border. */
export function campaignMarkerBitmap(fill: string, label: string, ink: string, scale = 1): MarkerPicture {
  const special = fill === AppColors.special || fill === AppColors.specialSeen;
  const border = special ? 2.5 : 0;
  const size = label.length <= 8 ? 28 : label.length <= 11 ? 22.4 : 16.8;
  return picture(['campaign', fill, label, ink, scale], special ? 125 : 120, 112, scale, (pen) => {
    drawRing(pen, fill);
    if (special) box(pen, AppColors.title, 0, 0, 125, 65, 15);
    box(pen, fill, border, border, 120, 60, 15);
    pointer(pen, fill, 60, 40, 70);
    // Special offers are yellow. White text on yellow is hard to read at regular weight.
    write(pen, label, ink, size, border + 60, border + 30, special ? 500 : 400);
  });
}

/** A bubble with the name of a region. A name with a line break has a smaller font size. */
export function cityMarkerBitmap(fill: string, scale: number, label: string, ink: string): MarkerPicture {
  const lines = label.split('\n');
  const size = lines.length > 1 ? 20 : 42;
  return picture(['city', fill, scale, label, ink], 170, 100, scale, (pen) => {
    box(pen, fill, 0, 0, 170, 80, 15);
    pointer(pen, fill, 85, 70, 100);
    lines.forEach((line, index) => {
      write(pen, line, ink, size, 85, 40 + (index - (lines.length - 1) / 2) * size * 1.2);
    });
  });
}

/** Only the ring, in the same position as below a price bubble. */
export function userPolygonMarkerBitmap(fill: string): MarkerPicture {
  return picture(['ring', fill], 120, 112, 1, (pen) => drawRing(pen, fill));
}

/** The close button of an ad. `x` and `y` are measured from the middle of the picture's bottom edge. */
const tab = { x: -25, y: -70, width: 55, height: 57 };

/** A sponsored ad: its image in a white frame, with a close button at the bottom edge. */
export async function adMarkerBitmap(address: string, { width, height }: Size): Promise<MarkerPicture> {
  const image = new Image();
  image.src = address;
  await image.decode();
  return picture(['ad', address, width, height], width, height + 30, 1, (pen) => {
    box(pen, 'white', 19, 19, width - 38, height - 38, 16);
    fill(pen, image, 19, 19, width - 38, height - 38);
    outline(pen, 'white', 25, 19, 19, width - 33, height - 33, 32);
    box(pen, 'white', width / 2 + tab.x, height + 30 + tab.y, tab.width, tab.height, 32);
    cross(pen, 'black', width / 2 + 2.5, height - 11, 10);
  });
}

/**
 * An invisible marker that serves as the touch target of an ad's close button. Give it the position of the ad and a
 * higher `zIndex`.
 */
export const addCloseMarkerBitmap = (): Pick<MapMarker, 'picture' | 'anchor'> => ({
  picture: picture(['tab'], tab.width, tab.height, 1, () => {}),
  anchor: [-tab.x / tab.width, -tab.y / tab.height],
});

/** The dot at the user's location. */
export const ownPositionBitmap = () =>
  picture(['own'], 72, 72, 1, (pen) => {
    disc(pen, '#4285f433', 36, 36, 36);
    disc(pen, 'white', 36, 36, 20);
    disc(pen, '#4285f4', 36, 36, 14);
  });

type Size = { width: number; height: number };
type Pen = CanvasRenderingContext2D;

function picture(
  key: (string | number)[],
  width: number,
  height: number,
  scale: number,
  draw: (pen: Pen) => void,
): MarkerPicture {
  const points = pointsPerPixel * scale;
  return {
    key: key.join('|'),
    width: width * points,
    height: height * points,
    draw(pen) {
      pen.scale(points, points);
      draw(pen);
    },
  };
}

function write(pen: Pen, text: string, ink: string, size: number, x: number, y: number, weight = 400) {
  pen.fillStyle = ink;
  pen.font = `${weight} ${size}px Tajawal, system-ui, sans-serif`;
  pen.direction = /\p{Script=Arabic}/u.test(text) ? 'rtl' : 'ltr';
  pen.textAlign = 'center';
  pen.textBaseline = 'middle';
  pen.fillText(text, x, y);
}

function box(pen: Pen, fill: string, x: number, y: number, width: number, height: number, corner: number) {
  pen.fillStyle = fill;
  pen.beginPath();
  pen.roundRect(x, y, width, height, corner);
  pen.fill();
}

function outline(pen: Pen, ink: string, thick: number, ...[x, y, width, height, corner]: Parameters<Pen['roundRect']>) {
  pen.strokeStyle = ink;
  pen.lineWidth = thick;
  pen.beginPath();
  pen.roundRect(x, y, width, height, corner);
  pen.stroke();
}

/** Scales the image to cover the rectangle and crops the rest, like `object-fit: cover`. */
function fill(pen: Pen, image: HTMLImageElement, x: number, y: number, width: number, height: number) {
  const scale = Math.max(width / image.width, height / image.height);
  const [across, down] = [width / scale, height / scale];
  pen.drawImage(image, (image.width - across) / 2, (image.height - down) / 2, across, down, x, y, width, height);
}

function disc(pen: Pen, fill: string, x: number, y: number, radius: number) {
  pen.fillStyle = fill;
  pen.beginPath();
  pen.arc(x, y, radius, 0, 2 * Math.PI);
  pen.fill();
}

function drawRing(pen: Pen, fill: string) {
  disc(pen, fill, 60, 93, 18);
  disc(pen, 'white', 60, 93, 13);
}

/** The triangle that points down from a bubble. */
function pointer(pen: Pen, fill: string, x: number, top: number, tip: number) {
  pen.fillStyle = fill;
  pen.beginPath();
  pen.moveTo(x - 15, top);
  pen.lineTo(x + 15, top);
  pen.lineTo(x, tip);
  pen.fill();
}

function cross(pen: Pen, ink: string, x: number, y: number, arm: number) {
  pen.strokeStyle = ink;
  pen.lineWidth = 4;
  pen.lineCap = 'round';
  pen.beginPath();
  pen.moveTo(x - arm, y - arm);
  pen.lineTo(x + arm, y + arm);
  pen.moveTo(x + arm, y - arm);
  pen.lineTo(x - arm, y + arm);
  pen.stroke();
}
