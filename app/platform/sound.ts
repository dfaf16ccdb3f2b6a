/** Browsers may block sound until the first tap. The sound is then skipped. */
export function playSound(address: string): void {
  if (globalThis.Audio) new Audio(address).play().catch(() => {});
}
