/** A browser may refuse before the first tap: then there is no sound. */
export function playSound(address: string): void {
  if (globalThis.Audio) new Audio(address).play().catch(() => {});
}
