import { useEffect, useState } from 'react';
import { GeoPoint } from '#wire/values.ts';
import { AppColors } from '../../theme/AppColors.ts';
import { MapView } from './MapView.tsx';
import type { MapMarker, MarkerPicture } from './mapTypes.ts';
import {
  addCloseMarkerBitmap,
  adMarkerBitmap,
  campaignMarkerBitmap,
  cityMarkerBitmap,
  userPolygonMarkerBitmap,
} from './markerPictures.ts';

const { title, seen, special, specialSeen, action } = AppColors;

const rows: MarkerPicture[][] = [
  [title, seen, action].map((fill) => campaignMarkerBitmap(fill, '1.2 مليون', 'white')),
  [special, specialSeen].map((fill) => campaignMarkerBitmap(fill, '850.0 ألف', 'white')),
  ['95', '999.9 مليون', '12345.6 Million'].map((label) => campaignMarkerBitmap(title, label, 'white')),
  [cityMarkerBitmap(title, 1.2, 'المدينة\nالمنورة', 'white'), cityMarkerBitmap(title, 0.9, 'الرياض', 'white')],
  [userPolygonMarkerBitmap(title)],
];

const pictures: MapMarker[] = rows.flatMap((row, down) =>
  row.map((picture, across) => ({
    id: picture.key,
    position: new GeoPoint(24.74 - down * 0.011, 46.655 + across * 0.022),
    picture,
  })),
);

const onAd = new GeoPoint(24.661, 46.68);

/** Tapping the close button of the paid ad closes the ad. Tapping elsewhere on the ad does not. */
export function OnAMap() {
  const [ad, setAd] = useState<MarkerPicture>();
  useEffect(() => void adMarkerBitmap('/pictures/blog.jpg', { width: 300, height: 300 }).then(setAd), []);
  const markers: MapMarker[] = ad
    ? [
        { id: 'ad', position: onAd, picture: ad, zIndex: 100, onTap: () => {} },
        { id: 'close', position: onAd, ...addCloseMarkerBitmap(), zIndex: 101, onTap: () => setAd(undefined) },
      ]
    : [];
  return (
    <div style={{ height: '60rem' }}>
      <MapView camera={{ target: new GeoPoint(24.705, 46.68), zoom: 12.8 }} markers={[...pictures, ...markers]} />
    </div>
  );
}
