// Controls sounds and videos.

/** State of a player. Times are in seconds. */
export interface Playback {
  isPlaying: boolean;
  position: number;
  /** Absent while unknown. */
  length?: number;
}

/** How long to wait for a phone to read a file, in milliseconds. Some files are never read. */
const patience = 15_000;

/** Controls an audio or video element, which need not be on the page, and reports each change of its state. */
export class Player {
  private readonly events = new AbortController();

  constructor(
    private readonly media: HTMLMediaElement,
    tell: (playback: Playback) => void,
  ) {
    const { signal } = this.events;
    const follow = () => {
      const { duration, currentTime, paused } = media;
      tell({ isPlaying: !paused, position: currentTime, length: Number.isFinite(duration) ? duration : undefined });
    };
    for (const event of ['play', 'pause', 'timeupdate', 'seeked', 'durationchange'])
      media.addEventListener(event, follow, { signal });
    media.addEventListener('loadedmetadata', () => void findLength(media), { signal });
  }

  /** Restarts from the beginning if the end was reached. */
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
    this.events.abort();
    this.media.pause();
  }
}

/** Returns the duration of a sound or a video in milliseconds. Fails if the browser cannot play the file. */
export async function mediaLength(file: Blob): Promise<number> {
  const media = document.createElement('video');
  const address = URL.createObjectURL(file);
  try {
    await new Promise((resolve, reject) => {
      setTimeout(reject, patience, new Error('The file could not be read in time.'));
      media.onloadedmetadata = resolve;
      media.onerror = () => reject(media.error);
      media.preload = 'metadata';
      media.src = address;
    });
    await findLength(media);
    return Math.round(media.duration * 1000);
  } finally {
    media.removeAttribute('src');
    media.load();
    URL.revokeObjectURL(address);
  }
}

/** Browsers report an infinite duration for a recording until its end has been reached once. */
async function findLength(media: HTMLMediaElement): Promise<void> {
  if (media.duration !== Infinity) return;
  await new Promise((resolve) => {
    media.addEventListener('seeked', resolve, { once: true });
    media.currentTime = Number.MAX_SAFE_INTEGER;
  });
  media.currentTime = 0;
}
