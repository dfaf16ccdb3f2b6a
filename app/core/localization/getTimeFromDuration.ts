const twoDigits = (number: number) => String(number).padStart(2, '0');

/** Of a clip in seconds, such as "01:05". Whole hours are left out. */
export function getTimeFromDuration(seconds: number): string {
  const whole = Math.floor(seconds);
  return `${twoDigits(Math.floor(whole / 60) % 60)}:${twoDigits(whole % 60)}`;
}
