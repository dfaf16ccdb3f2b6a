// Creates thumbnails for lists. Decoding and drawing need a browser, so tests in Node.js replace these functions.

import { whiteCanvas } from './whiteCanvas.ts';

const thumbnailSize = 140;
const thumbnailQuality = 0.3;
/** For the preview image of a video. `maxSide` is the maximum width and height in pixels. */
const stillOptions = { maxSide: 1280, quality: 0.8 };
/** In milliseconds. Some phones start to load a video but never reach its first frame. */
const loadTimeoutMs = 15_000;

export const thumbnails = {
  /** Fails if the browser cannot decode the picture. */
  async ofPicture(picture: Blob): Promise<Blob> {
    return shrinkToSquare(await createImageBitmap(picture));
  },

  /** Returns a thumbnail of the first frame, or undefined if the browser cannot decode the video. */
  ofVideo(video: Blob): Promise<Blob | undefined> {
    return drawFirstFrame(video, async (player) => shrinkToSquare(await createImageBitmap(player)));
  },

  /** Returns the first frame without cropping it, or undefined if the browser cannot decode the video. */
  stillOf(video: Blob): Promise<Blob | undefined> {
    return drawFirstFrame(video, (player) => {
      const { videoWidth, videoHeight } = player;
      const scale = Math.min(1, stillOptions.maxSide / Math.max(videoWidth, videoHeight));
      const context = whiteCanvas(Math.round(videoWidth * scale), Math.round(videoHeight * scale));
      context.drawImage(player, 0, 0, context.canvas.width, context.canvas.height);
      return context.canvas.convertToBlob({ type: 'image/jpeg', quality: stillOptions.quality });
    });
  },
};

async function drawFirstFrame(
  video: Blob,
  draw: (player: HTMLVideoElement) => Promise<Blob>,
): Promise<Blob | undefined> {
  const player = document.createElement('video');
  const url = URL.createObjectURL(video);
  try {
    await seekToFirstFrame(player, url);
    return await draw(player);
  } catch {
    return undefined;
  } finally {
    player.removeAttribute('src');
    player.load();
    URL.revokeObjectURL(url);
  }
}

function seekToFirstFrame(player: HTMLVideoElement, url: string): Promise<void> {
  return new Promise((resolve, reject) => {
    setTimeout(reject, loadTimeoutMs);
    player.onerror = reject;
    player.onseeked = () => resolve();
    // Seeking to the start makes phones load the first frame. Otherwise they load it only when the video is played.
    player.onloadedmetadata = () => {
      player.currentTime = 0;
    };
    player.muted = true;
    player.playsInline = true;
    player.preload = 'auto';
    player.src = url;
  });
}

/**
 * Shrinks the picture to a square by picking single pixels, without blending them. Copies some of the rows first, and
 * then some of the columns of these rows. This needs no canvas as large as the photo, which some phones do not allow.
 */
function shrinkToSquare(picture: ImageBitmap): Promise<Blob> {
  const { width, height } = picture;
  const rows = whiteCanvas(width, thumbnailSize);
  for (let y = 0; y < thumbnailSize; y++)
    rows.drawImage(picture, 0, Math.floor((y * height) / thumbnailSize), width, 1, 0, y, width, 1);
  picture.close();

  const square = whiteCanvas(thumbnailSize, thumbnailSize);
  for (let x = 0; x < thumbnailSize; x++)
    square.drawImage(rows.canvas, Math.floor((x * width) / thumbnailSize), 0, 1, thumbnailSize, x, 0, 1, thumbnailSize);
  return square.canvas.convertToBlob({ type: 'image/jpeg', quality: thumbnailQuality });
}
