type Point = [latitude: number, longitude: number];

/** Whether a point lies inside a polygon. The polygon's last corner is connected to its first. */
export function polygonContains(polygon: Point[], [latitude, longitude]: Point): boolean {
  let isInside = false;
  let [lastLatitude, lastLongitude] = polygon.at(-1) ?? [0, 0];
  for (const [nextLatitude, nextLongitude] of polygon) {
    const crosses = nextLatitude > latitude !== lastLatitude > latitude;
    const ratio = (latitude - nextLatitude) / (lastLatitude - nextLatitude);
    if (crosses && longitude < nextLongitude + ratio * (lastLongitude - nextLongitude)) isInside = !isInside;
    [lastLatitude, lastLongitude] = [nextLatitude, nextLongitude];
  }
  return isInside;
}
