import { observer } from 'mobx-react-lite';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { network } from '#platform/network.ts';
import type { MapLook } from '#wire/maps.ts';
import type { GeoPoint } from '#wire/values.ts';
import { isArabic } from '../../localization/language.ts';
import type { MapController } from './MapController.ts';
import { MapNotice } from './MapNotice.tsx';
import type { GroundState, MapEvents, MapSurface } from './MapSurface.ts';
import styles from './MapView.module.css';
import type { MapCamera, MapGestures, MapMarker, MapPolygon } from './mapTypes.ts';
import { ownPositionBitmap } from './markerPictures.ts';
import { openSurface } from './openSurface.ts';

interface Props extends Partial<Omit<MapEvents, 'onGround'>> {
  /** The initial camera. To move the map later, use the controller. */
  camera: MapCamera;
  controller?: MapController;
  look?: MapLook;
  markers?: readonly MapMarker[];
  polygons?: readonly MapPolygon[];
  /** The user's location, shown as a dot below the markers. */
  ownPosition?: GeoPoint | undefined;
  /** Delays creating the map until this promise resolves, for example until the screen has sent its first request. */
  before?: Promise<unknown>;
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
  const { look = 'plain', markers = emptyList, polygons = emptyList, ownPosition } = props;
  const { scroll = true, zoom = true, rotate = true, tilt = true } = props.gestures ?? {};
  const language = isArabic() ? 'ar' : 'en';

  const container = useRef<HTMLDivElement>(null);
  const [surface, setSurface] = useState<MapSurface>();
  const [ground, setGround] = useState<GroundState>('loading');
  const [attempt, setAttempt] = useState(0);
  const latestProps = useEffectEvent(() => props);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt creates a new map
  useEffect(() => {
    setGround('loading');
    const events: MapEvents = {
      onGround: (state) => {
        // MapLibre sends its own requests, so their failure has to be reported here.
        if (state === 'unreachable') network.noteLoss();
        setGround(state);
        if (state === 'shown') latestProps().onShown?.();
      },
      onTap: (point, at) => latestProps().onTap?.(point, at),
      onCameraMoveStarted: (by) => latestProps().onCameraMoveStarted?.(by),
      onCameraMove: (camera) => latestProps().onCameraMove?.(camera),
      onCameraIdle: (by) => latestProps().onCameraIdle?.(by),
    };
    const element = container.current as HTMLDivElement;
    const { camera, controller, before } = latestProps();
    const getInitialCamera = controller?.plan(element, camera) ?? (() => camera);
    let detach = () => {};
    const closeSurface = openSurface(element, { camera: getInitialCamera, before }, events, (newSurface) => {
      setSurface(newSurface);
      if (controller) detach = controller.attach(newSurface.map);
    });
    return () => {
      closeSurface();
      detach();
      setSurface(undefined);
    };
  }, [attempt]);

  useEffect(() => surface?.showGround(look, language), [surface, look, language]);
  useEffect(() => surface?.allow({ scroll, zoom, rotate, tilt }), [surface, scroll, zoom, rotate, tilt]);
  useEffect(() => surface?.showShapes(polygons), [surface, polygons]);
  useEffect(
    () => surface?.showMarkers(ownPosition ? [ownPositionMarker(ownPosition), ...markers] : markers),
    [surface, markers, ownPosition],
  );

  return (
    <div className={styles.map} data-look={look}>
      <div ref={container} className={styles.ground} />
      <MapNotice ground={ground} onReload={() => setAttempt(attempt + 1)} />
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
