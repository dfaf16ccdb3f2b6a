/** State of a player. Times are in seconds. */
export interface Playback {
  isPlaying: boolean;
  position: number;
  /** Absent while unknown. */
  duration?: number;
}

/** Time limit for reading the duration of a file, because browsers sometimes report neither a result nor an error. */
const metadataTimeoutMs = 15_000;

/** Controls an audio or video element, which need not be on the page, and reports each change of its state. */
export class Player {
  private readonly listenerController = new AbortController();

  constructor(
    private readonly media: HTMLMediaElement,
    onChange: (playback: Playback) => void,
  ) {
    const { signal } = this.listenerController;
    const reportPlayback = () => {
      const { duration, currentTime, paused } = media;
      onChange({
        isPlaying: !paused,
        position: currentTime,
        duration: Number.isFinite(duration) ? duration : undefined,
      });
    };
    for (const event of ['play', 'pause', 'timeupdate', 'seeked', 'durationchange'])
      media.addEventListener(event, reportPlayback, { signal });
    media.addEventListener('loadedmetadata', () => void ensureDuration(media), { signal });
  }

  /** If playback has reached the end, the browser restarts it from the beginning. */
  async play(): Promise<void> {
    await this.media.play();
  }

  pause(): void {
    this.media.pause();
  }

  /** Pauses and returns to the beginning. */
  stop(): void {
    this.media.pause();
    this.media.currentTime = 0;
  }

  dispose(): void {
    this.listenerController.abort();
    this.media.pause();
  }
}

/** Returns the duration of a sound or a video in milliseconds. Fails if the browser cannot play the file. */
export async function getDurationMs(file: Blob): Promise<number> {
  const media = document.createElement('video');
  const url = URL.createObjectURL(file);
  try {
    await new Promise((resolve, reject) => {
      setTimeout(reject, metadataTimeoutMs, new Error('Timed out while reading the file.'));
      media.onloadedmetadata = resolve;
      media.onerror = () => reject(media.error);
      media.preload = 'metadata';
      media.src = url;
    });
    await ensureDuration(media);
    return Math.round(media.duration * 1000);
  } finally {
    media.removeAttribute('src');
    media.load();
    URL.revokeObjectURL(url);
  }
}

/**
 * Browsers report an infinite duration for a recording until its end has been reached once. So this jumps to the end
 * and back.
 */
async function ensureDuration(media: HTMLMediaElement): Promise<void> {
  if (media.duration !== Infinity) return;
  await new Promise((resolve) => {
    media.addEventListener('seeked', resolve, { once: true });
    media.currentTime = Number.MAX_SAFE_INTEGER;
  });
  media.currentTime = 0;
}
