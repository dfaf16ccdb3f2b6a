import type { GeoPoint } from '#wire/values.ts';

export type MapCamera = {
  target: GeoPoint;
  /** At 0, the world is 256 CSS pixels wide. Each level doubles this width. At 18, one street fills the screen. */
  zoom: number;
  /** Degrees clockwise from north. Default 0. */
  bearing?: number;
  /** Degrees away from looking straight down. Default 0. */
  tilt?: number;
};

export type MapBounds = { southWest: GeoPoint; northEast: GeoPoint };

export type MarkerPicture = {
  /** Pictures with the same key must look the same, because one of them is drawn and reused for all. */
  key: string;
  /** `width` and `height` are in CSS pixels. */
  width: number;
  height: number;
  draw(context: CanvasRenderingContext2D): void;
};

export type MapMarker = {
  id: string;
  position: GeoPoint;
  picture: MarkerPicture;
  /**
   * The point of the picture that is placed on `position`, as fractions of the width and height from the top left
   * corner. Default [0.5, 1], the middle of the bottom edge.
   */
  anchor?: [x: number, y: number];
  /** Markers with a higher value are drawn on top. Default 0. Among equal values, southern markers are on top. */
  zIndex?: number;
  onTap?: () => void;
};

/** `fill` and `stroke` are CSS colours; `strokeWidth` is in CSS pixels. */
export type MapPolygon = { id: string; points: GeoPoint[]; fill: string; stroke: string; strokeWidth: number };

export type MapGestures = {
  scroll: boolean;
  /** 'around-middle' keeps the centre of the map in place while zooming, wherever the fingers are. */
  zoom: boolean | 'around-middle';
  rotate: boolean;
  tilt: boolean;
};

export type MovedBy = 'user' | 'app';
