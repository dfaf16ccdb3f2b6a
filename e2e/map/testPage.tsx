// A page with nothing but a map. Tests access it through `testPage`.

import type { Map as MapLibreMap } from 'maplibre-gl';
import { action, observable, runInAction } from 'mobx';
import { observer } from 'mobx-react-lite';
import { createRoot } from 'react-dom/client';
import { type Locale, language } from '#core/localization/language.ts';
import { AppTheme } from '#core/theme/AppTheme.tsx';
import { MapController } from '#core/widgets/map/MapController.ts';
import { MapView } from '#core/widgets/map/MapView.tsx';
import type { MapMarker } from '#core/widgets/map/mapTypes.ts';
import { campaignMarkerBitmap } from '#core/widgets/map/markerPictures.ts';
import type { MapStyle } from '#wire/maps.ts';
import { GeoPoint } from '#wire/values.ts';

class TestController extends MapController {
  mapLibreMap: MapLibreMap | undefined;

  override attach(map: MapLibreMap) {
    this.mapLibreMap = map;
    return super.attach(map);
  }

  /** Returns the names that the map displays. */
  displayedNames(): string[] {
    const drawn = this.mapLibreMap?.queryRenderedFeatures() ?? [];
    return drawn.flatMap(({ layer }) => {
      const field = layer.type === 'symbol' && layer.layout?.['text-field'];
      return field ? [String(field)] : [];
    });
  }
}

const controller = new TestController();
const state = observable({ mapStyle: 'plain' as MapStyle, markers: [] as MapMarker[] }, {}, { deep: false });
const events: string[] = [];

const marker = (id: string, latitude: number, zIndex: number): MapMarker => ({
  id,
  position: new GeoPoint(latitude, 46.68),
  picture: campaignMarkerBitmap('#1e4488', id, 'white'),
  zIndex,
  onTap: () => events.push(`marker ${id}`),
});
state.markers = [marker('above', 24.7, 1), marker('below', 24.6999, 0), marker('alone', 24.72, 0)];

const Page = observer(() => (
  <div style={{ height: '100vh' }}>
    <MapView
      camera={{ target: new GeoPoint(24.7, 46.68), zoom: 13 }}
      controller={controller}
      mapStyle={state.mapStyle}
      markers={state.markers}
      onTap={() => events.push('ground')}
      onCameraMoveStarted={(by) => events.push(`moved by the ${by}`)}
      onCameraIdle={(by) => events.push(`at rest after the ${by}`)}
    />
  </div>
));

async function show(locale: Locale, mapStyle: MapStyle) {
  runInAction(() => {
    state.mapStyle = mapStyle;
  });
  await language.change(locale);
}

const showMarkers = action((markers: MapMarker[]) => {
  state.markers = markers;
});

export const testPage = { controller, show, showMarkers, campaignMarkerBitmap, events, GeoPoint };
Object.assign(globalThis, { testPage });

await language.change('ar_SA');
createRoot(document.getElementById('app') as HTMLElement).render(
  <AppTheme>
    <Page />
  </AppTheme>,
);
