/** Keeps the screen on until the returned function is called. Some phones refuse and turn it off as usual. */
export function keepScreenOn(): () => void {
  const lock = navigator.wakeLock?.request('screen').catch(() => undefined);
  return () => void lock?.then((sentinel) => sentinel?.release()).catch(() => {});
}
