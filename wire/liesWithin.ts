type Point = [latitude: number, longitude: number];

/** Whether a point lies inside a polygon. The polygon's last corner is connected to its first. */
export function liesWithin(outline: Point[], [latitude, longitude]: Point): boolean {
  let isWithin = false;
  let [lastLatitude, lastLongitude] = outline.at(-1) ?? [0, 0];
  for (const [nextLatitude, nextLongitude] of outline) {
    const crosses = nextLatitude > latitude !== lastLatitude > latitude;
    const along = (latitude - nextLatitude) / (lastLatitude - nextLatitude);
    if (crosses && longitude < nextLongitude + along * (lastLongitude - nextLongitude)) isWithin = !isWithin;
    [lastLatitude, lastLongitude] = [nextLatitude, nextLongitude];
  }
  return isWithin;
}
