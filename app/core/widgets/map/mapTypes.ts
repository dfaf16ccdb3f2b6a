import type { GeoPoint } from '#wire/values.ts';

/** Zooms count in a world 256 points wide, so the street that fills a screen is at 18 or so. */
export type MapCamera = {
  target: GeoPoint;
  zoom: number;
  /** In degrees, clockwise from north; 0 without it. */
  bearing?: number;
  /** In degrees, from straight above; 0 without it. */
  tilt?: number;
};

export type MapBounds = { southWest: GeoPoint; northEast: GeoPoint };

export type MarkerPicture = {
  /** Pictures with the same key are the same, and drawn once. */
  key: string;
  /** In points of the screen. */
  width: number;
  height: number;
  draw(pen: CanvasRenderingContext2D): void;
};

export type MapMarker = {
  id: string;
  position: GeoPoint;
  picture: MarkerPicture;
  /** The place in the picture that stands on the position, from the left and the top; [0.5, 1] without it. */
  anchor?: [x: number, y: number];
  /** Higher ones lie above; 0 without it. Among equals the southern one lies above. */
  zIndex?: number;
  onTap?: () => void;
};

/** Colours as in CSS; widths in points of the screen. */
export type MapPolygon = { id: string; points: GeoPoint[]; fill: string; stroke: string; strokeWidth: number };

export type MapGestures = {
  scroll: boolean;
  /** Around the middle, what stands there stays there, wherever the fingers are. */
  zoom: boolean | 'around-middle';
  rotate: boolean;
  tilt: boolean;
};

/** Who moved the camera. */
export type MovedBy = 'person' | 'app';
