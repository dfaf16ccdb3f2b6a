// Compresses videos from the gallery, which are often too large for a mobile network.

import type { InputVideoTrack } from 'mediabunny';
import { getDurationMs } from './player.ts';

/** In bits per second. Videos up to this rate are not compressed. The app records videos at this rate. */
const maxBitrate = 4_000_000;
/** Maximum length of a video's longer side, in pixels. */
const maxSide = 1280;

let latestCompression: Promise<unknown> = Promise.resolve();

/**
 * Compresses a video to MP4. Returns the original file if compressing fails, loses the sound or does not make the file
 * smaller. Videos are compressed one at a time.
 */
export function compressVideo(video: File): Promise<File> {
  const smaller = latestCompression.then(() => compress(video)).catch(() => video);
  latestCompression = smaller;
  return smaller;
}

async function compress(video: File): Promise<File> {
  const seconds = (await getDurationMs(video)) / 1000;
  if (video.size * 8 <= maxBitrate * seconds) return video;
  const content = await convert(video);
  if (!content || content.byteLength >= video.size) return video;
  return new File([content], video.name.replace(/(\.\w+)?$/, '.mp4'), { type: 'video/mp4' });
}

async function convert(video: File): Promise<ArrayBuffer | null> {
  const { BlobSource, BufferTarget, Conversion, Input, MATROSKA, MP4, Mp4OutputFormat, Output, QTFF, Quality, WEBM } =
    await import('mediabunny');
  const input = new Input({ source: new BlobSource(video), formats: [MP4, QTFF, WEBM, MATROSKA] });
  try {
    const target = new BufferTarget();
    const conversion = await Conversion.init({
      input,
      output: new Output({ format: new Mp4OutputFormat(), target }),
      // Only convert the main video and audio tracks, because some phones add audio tracks in proprietary formats.
      tracks: 'primary',
      video: async (track) => ({
        ...(await limitSide(track)),
        codec: 'avc',
        frameRate: 30,
        quality: new Quality('medium'),
      }),
      showWarnings: false,
    });
    const hasSound = (await input.getPrimaryAudioTrack()) !== null;
    const keepsSound = conversion.utilizedTracks.some((track) => track.isAudioTrack());
    if (!conversion.isValid || keepsSound !== hasSound) return null;
    await conversion.execute();
    return target.buffer;
  } finally {
    input.dispose();
  }
}

/** Limits the longer side. The other side follows from the aspect ratio. */
async function limitSide(track: InputVideoTrack): Promise<{ width?: number; height?: number }> {
  const [width, height] = [await track.getDisplayWidth(), await track.getDisplayHeight()];
  if (Math.max(width, height) <= maxSide) return {};
  return width > height ? { width: maxSide } : { height: maxSide };
}
