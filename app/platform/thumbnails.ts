// Creates thumbnails for lists. Decoding and drawing need a browser, so tests in Node.js replace these functions.

import { whiteCanvas } from './whiteCanvas.ts';

const side = 140;
const quality = 0.3;
/** For video stills that are shown large. */
const still = { longestSide: 1280, quality: 0.8 };
/** In milliseconds. Some phones start to load a video but never reach its first frame. */
const patience = 15_000;

export const thumbnails = {
  /** Fails if the browser cannot decode the picture. */
  async ofPicture(picture: Blob): Promise<Blob> {
    return small(await createImageBitmap(picture));
  },

  /** Returns a thumbnail of the first frame; absent if the browser cannot decode the video. */
  ofVideo(video: Blob): Promise<Blob | undefined> {
    return firstFrame(video, async (player) => small(await createImageBitmap(player)));
  },

  /** Returns the whole first frame, to show a video large before it plays; absent if it cannot be decoded. */
  stillOf(video: Blob): Promise<Blob | undefined> {
    return firstFrame(video, (player) => {
      const { videoWidth, videoHeight } = player;
      const scale = Math.min(1, still.longestSide / Math.max(videoWidth, videoHeight));
      const pen = whiteCanvas(Math.round(videoWidth * scale), Math.round(videoHeight * scale));
      pen.drawImage(player, 0, 0, pen.canvas.width, pen.canvas.height);
      return pen.canvas.convertToBlob({ type: 'image/jpeg', quality: still.quality });
    });
  },
};

async function firstFrame(video: Blob, draw: (player: HTMLVideoElement) => Promise<Blob>): Promise<Blob | undefined> {
  const player = document.createElement('video');
  const address = URL.createObjectURL(video);
  try {
    await openFirstFrame(player, address);
    return await draw(player);
  } catch {
    return undefined;
  } finally {
    player.removeAttribute('src');
    player.load();
    URL.revokeObjectURL(address);
  }
}

function openFirstFrame(player: HTMLVideoElement, address: string): Promise<void> {
  return new Promise((resolve, reject) => {
    setTimeout(reject, patience);
    player.onerror = reject;
    player.onseeked = () => resolve();
    // Seeking to the start makes phones load the first frame. Otherwise they load it only when the video is played.
    player.onloadedmetadata = () => {
      player.currentTime = 0;
    };
    player.muted = true;
    player.playsInline = true;
    player.preload = 'auto';
    player.src = address;
  });
}

/**
 * Shrinks the picture to a square by picking single pixels. They are copied row by row and then column by column,
 * because some phones do not allow a canvas of the size of a large photo.
 */
function small(picture: ImageBitmap): Promise<Blob> {
  const { width, height } = picture;
  const rows = whiteCanvas(width, side);
  for (let y = 0; y < side; y++) rows.drawImage(picture, 0, Math.floor((y * height) / side), width, 1, 0, y, width, 1);
  picture.close();

  const square = whiteCanvas(side, side);
  for (let x = 0; x < side; x++)
    square.drawImage(rows.canvas, Math.floor((x * width) / side), 0, 1, side, x, 0, 1, side);
  return square.canvas.convertToBlob({ type: 'image/jpeg', quality });
}
