/** Plays a sound. Browsers may block sound until the first tap; it is then skipped. */
export function playSound(address: string): void {
  if (globalThis.Audio) new Audio(address).play().catch(() => {});
}
