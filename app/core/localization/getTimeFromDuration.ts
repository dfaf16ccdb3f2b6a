const twoDigits = (number: number) => String(number).padStart(2, '0');

/** Formats the length of a clip as minutes and seconds, for example "01:05". Full hours are dropped. */
export function getTimeFromDuration(seconds: number): string {
  const wholeSeconds = Math.floor(seconds);
  return `${twoDigits(Math.floor(wholeSeconds / 60) % 60)}:${twoDigits(wholeSeconds % 60)}`;
}
