// Sounds and videos that a person plays and stops.

/** Where a player stands. Times are in seconds. */
export interface Playback {
  isPlaying: boolean;
  position: number;
  /** Absent until it is known. */
  length?: number;
}

/** How long a phone may take to read a file that it will never read, in milliseconds. */
const patience = 15_000;

/** Plays what an element on the page, or one made by `new Audio(address)`, holds. Tells after each change where it is. */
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

  /** From the start again when it is at its end. */
  async play(): Promise<void> {
    await this.media.play();
  }

  pause(): void {
    this.media.pause();
  }

  /** Back to the start. */
  stop(): void {
    this.media.pause();
    this.media.currentTime = 0;
  }

  dispose(): void {
    this.events.abort();
    this.media.pause();
  }
}

/** Of a sound or a video, in milliseconds. Fails for what this browser cannot play. */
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

/** Browsers take a recording for endless until they have been at its end. */
async function findLength(media: HTMLMediaElement): Promise<void> {
  if (media.duration !== Infinity) return;
  await new Promise((resolve) => {
    media.addEventListener('seeked', resolve, { once: true });
    media.currentTime = Number.MAX_SAFE_INTEGER;
  });
  media.currentTime = 0;
}
