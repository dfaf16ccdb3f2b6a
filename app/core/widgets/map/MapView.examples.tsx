import { useState } from 'react';
import type { MapStyle } from '#wire/maps.ts';
import { GeoPoint } from '#wire/values.ts';
import { AppColors } from '../../theme/AppColors.ts';
import { FilledButton } from '../buttons/FilledButton.tsx';
import { MapController } from './MapController.ts';
import { MapView } from './MapView.tsx';
import type { MapPolygon } from './mapTypes.ts';
import { campaignMarkerBitmap } from './markerPictures.ts';

const height = '48rem';
const olaya = new GeoPoint(24.7, 46.68);
const jeddah = new GeoPoint(21.55, 39.17);

const prices = ['1.2 M', '850.0 K', '2.5 M', '95.0 K'].map((price, index) => ({
  id: price,
  position: new GeoPoint(24.7 + 0.012 * (index - 1.5), 46.68 + 0.008 * (index % 2)),
  picture: campaignMarkerBitmap(index === 2 ? AppColors.special : AppColors.title, price, AppColors.surface),
}));

/** Displays the last event that the map has reported. */
export function WithPrices() {
  const [controller] = useState(() => new MapController());
  const [look, setLook] = useState<MapStyle>('plain');
  const [report, setReport] = useState('');
  const markers = prices.map((marker) => ({ ...marker, onTap: () => setReport(marker.id) }));
  return (
    <>
      <div style={{ height }}>
        <MapView
          camera={{ target: olaya, zoom: 13 }}
          controller={controller}
          mapStyle={look}
          markers={markers}
          ownPosition={olaya}
          onTap={({ latitude, longitude }) => setReport(`${latitude.toFixed(3)}, ${longitude.toFixed(3)}`)}
          onCameraMoveStarted={(by) => setReport(`moved by the ${by}`)}
          onCameraIdle={(by) => setReport(`at rest, moved by the ${by}`)}
        />
      </div>
      <output>{report}</output>
      <FilledButton onClick={() => setLook(look === 'plain' ? 'satellite' : 'plain')}>{look}</FilledButton>
      <FilledButton onClick={() => controller.moveTo({ target: jeddah, zoom: 12 })}>Jeddah</FilledButton>
    </>
  );
}

const area: MapPolygon = {
  id: 'area',
  points: [
    new GeoPoint(24.75, 46.62),
    new GeoPoint(24.74, 46.74),
    new GeoPoint(24.66, 46.71),
    new GeoPoint(24.67, 46.62),
  ],
  fill: '#eff1f966',
  stroke: AppColors.title,
  strokeWidth: 2,
};

export const WithAnArea = () => (
  <div style={{ height }}>
    <MapView camera={{ target: olaya, zoom: 12 }} polygons={[area]} />
  </div>
);
