/** Plays a sound. Does nothing if the browser blocks sound, as some do until the user first taps the page. */
export function playSound(address: string): void {
  if (globalThis.Audio) new Audio(address).play().catch(() => {});
}
