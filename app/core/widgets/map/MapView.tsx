import { observer } from 'mobx-react-lite';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { network } from '#platform/network.ts';
import type { MapStyle } from '#wire/maps.ts';
import type { GeoPoint } from '#wire/values.ts';
import { isArabic } from '../../localization/language.ts';
import { createMapSurface } from './createMapSurface.ts';
import type { MapController } from './MapController.ts';
import { MapNotice } from './MapNotice.tsx';
import type { MapEvents, MapStatus, MapSurface } from './MapSurface.ts';
import styles from './MapView.module.css';
import type { MapCamera, MapGestures, MapMarker, MapPolygon } from './mapTypes.ts';
import { ownPositionBitmap } from './markerPictures.ts';

interface Props extends Partial<Omit<MapEvents, 'onStatus'>> {
  /** The initial camera. To move the map later, use the controller. */
  camera: MapCamera;
  controller?: MapController;
  mapStyle?: MapStyle;
  markers?: readonly MapMarker[];
  polygons?: readonly MapPolygon[];
  /** The user's location, shown as a dot below the markers. */
  ownPosition?: GeoPoint | undefined;
  /** Delays creating the map until this promise resolves, for example until the screen has sent its first request. */
  waitFor?: Promise<unknown>;
  /** Called when the base map has been drawn. */
  onShown?: () => void;
  /** All gestures are enabled unless set to false. */
  gestures?: Partial<MapGestures>;
}

const emptyList: [] = [];

/**
 * A map of the country that fills its parent element. `markers` and `polygons` are compared by identity: pass a new
 * array to change them.
 */
export const MapView = observer(function MapView(props: Props) {
  const { mapStyle = 'plain', markers = emptyList, polygons = emptyList, ownPosition } = props;
  const { scroll = true, zoom = true, rotate = true, tilt = true } = props.gestures ?? {};
  const language = isArabic() ? 'ar' : 'en';

  const container = useRef<HTMLDivElement>(null);
  const [surface, setSurface] = useState<MapSurface>();
  const [status, setStatus] = useState<MapStatus>('loading');
  const [attempt, setAttempt] = useState(0);
  const latestProps = useEffectEvent(() => props);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each retry after a failure creates a new map
  useEffect(() => {
    setStatus('loading');
    const events: MapEvents = {
      onStatus: (state) => {
        // MapLibre sends its own requests, so their failure has to be reported here.
        if (state === 'unreachable') network.reportUnreachable();
        setStatus(state);
        if (state === 'shown') latestProps().onShown?.();
      },
      onTap: (point, at) => latestProps().onTap?.(point, at),
      onCameraMoveStarted: (by) => latestProps().onCameraMoveStarted?.(by),
      onCameraMove: (camera) => latestProps().onCameraMove?.(camera),
      onCameraIdle: (by) => latestProps().onCameraIdle?.(by),
    };
    const element = container.current as HTMLDivElement;
    const { camera, controller, waitFor } = latestProps();
    const getInitialCamera = controller?.setInitialCamera(element, camera) ?? (() => camera);
    let detach = () => {};
    const closeSurface = createMapSurface(element, { camera: getInitialCamera, waitFor }, events, (newSurface) => {
      setSurface(newSurface);
      if (controller) detach = controller.attach(newSurface.map);
    });
    return () => {
      closeSurface();
      detach();
      setSurface(undefined);
    };
  }, [attempt]);

  useEffect(() => surface?.setStyle(mapStyle, language), [surface, mapStyle, language]);
  useEffect(() => surface?.setGestures({ scroll, zoom, rotate, tilt }), [surface, scroll, zoom, rotate, tilt]);
  useEffect(() => surface?.showShapes(polygons), [surface, polygons]);
  useEffect(
    () => surface?.showMarkers(ownPosition ? [ownPositionMarker(ownPosition), ...markers] : markers),
    [surface, markers, ownPosition],
  );

  return (
    <div className={styles.map} data-look={mapStyle}>
      <div ref={container} className={styles.ground} />
      <MapNotice status={status} onReload={() => setAttempt(attempt + 1)} />
    </div>
  );
});

const ownPositionMarker = (position: GeoPoint): MapMarker => ({
  id: 'own-position',
  position,
  picture: ownPositionBitmap(),
  anchor: [0.5, 0.5],
  zIndex: -1,
});
