import { prefetch } from '#platform/app.ts';
import type { MapEvents, MapSurface } from './MapSurface.ts';
import type { MapCamera } from './mapTypes.ts';

/** Preloads the code and the web worker that draw maps. */
export async function preloadMap(): Promise<void> {
  const { workerAddress } = await import('./MapSurface.ts');
  await prefetch(workerAddress);
}

/**
 * Loads the map code and creates a map in `container`. Creating a map blocks the main thread, so this first waits until
 * `waitFor` has resolved and the rest of the screen has been painted. Returns a function that removes the map, or
 * cancels its creation.
 */
export function createMapSurface(
  container: HTMLElement,
  { camera, waitFor }: { camera: () => MapCamera; waitFor?: Promise<unknown> | undefined },
  events: MapEvents,
  onOpened: (surface: MapSurface) => void,
): () => void {
  let surface: MapSurface | undefined;
  let isActive = true;

  async function open() {
    const { loadFonts, MapSurface } = await import('./MapSurface.ts');
    await Promise.all([loadFonts(), waitFor]);
    await nextPaint();
    if (!isActive) return;
    try {
      surface = new MapSurface(container, camera(), events);
      onOpened(surface);
    } catch (error) {
      console.warn('The map cannot be drawn:', error);
      events.onStatus('undrawable');
    }
  }

  open().catch(() => isActive && events.onStatus('unreachable'));
  return () => {
    isActive = false;
    surface?.remove();
  };
}

const nextPaint = () => new Promise<void>((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
