import { fetchAhead } from '#platform/app.ts';
import type { MapEvents, MapSurface } from './MapSurface.ts';
import type { MapCamera } from './mapTypes.ts';

/** Fetches all that draws maps, while there is none yet. */
export async function prepareMap(): Promise<void> {
  const { workerAddress } = await import('./MapSurface.ts');
  await fetchAhead(workerAddress);
}

/**
 * Fetches the code that draws maps and opens one with it. A phone does nothing else while it builds a map, so the screen
 * around it shows first, and may ask for something before. Answers how to end it, also while it is still on its way.
 */
export function openSurface(
  container: HTMLElement,
  { camera, before }: { camera: () => MapCamera; before?: Promise<unknown> | undefined },
  events: MapEvents,
  opened: (surface: MapSurface) => void,
): () => void {
  let surface: MapSurface | undefined;
  let isWanted = true;

  async function open() {
    const { loadFonts, MapSurface } = await import('./MapSurface.ts');
    await Promise.all([loadFonts(), before]);
    await shownFrame();
    if (!isWanted) return;
    try {
      surface = new MapSurface(container, camera(), events);
      opened(surface);
    } catch (error) {
      console.warn('The map cannot be drawn:', error);
      events.onGround('undrawable');
    }
  }

  open().catch(() => isWanted && events.onGround('unreachable'));
  return () => {
    isWanted = false;
    surface?.remove();
  };
}

const shownFrame = () => new Promise<void>((shown) => requestAnimationFrame(() => setTimeout(shown)));
