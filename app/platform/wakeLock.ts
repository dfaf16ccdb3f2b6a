/** Keeps the screen awake until the answer is called. Some phones refuse, and fall asleep as always. */
export function keepAwake(): () => void {
  const lock = navigator.wakeLock?.request('screen').catch(() => undefined);
  return () => void lock?.then((held) => held?.release()).catch(() => {});
}
