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
  /** Where the map opens. Later the controller moves it. */
  camera: MapCamera;
  controller?: MapController;
  look?: MapLook;
  markers?: readonly MapMarker[];
  polygons?: readonly MapPolygon[];
  /** Where the phone is: a dot under the markers. */
  ownPosition?: GeoPoint | undefined;
  /** What the screen asks for before its map is built. */
  before?: Promise<unknown>;
  /** The ground is drawn. */
  onShown?: () => void;
  /** All of them, but those that are false here. */
  gestures?: Partial<MapGestures>;
}

const none: [] = [];

/** A map of the country that fills its place. A change of markers or shapes needs a new array of them. */
export const MapView = observer(function MapView(props: Props) {
  const { look = 'plain', markers = none, polygons = none, ownPosition } = props;
  const { scroll = true, zoom = true, rotate = true, tilt = true } = props.gestures ?? {};
  const language = isArabic() ? 'ar' : 'en';

  const container = useRef<HTMLDivElement>(null);
  const [surface, setSurface] = useState<MapSurface>();
  const [ground, setGround] = useState<GroundState>('loading');
  const [attempt, setAttempt] = useState(0);
  const latest = useEffectEvent(() => props);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt opens the map anew
  useEffect(() => {
    setGround('loading');
    const events: MapEvents = {
      onGround: (state) => {
        // The code that draws maps asks for its ground by itself.
        if (state === 'unreachable') network.noteLoss();
        setGround(state);
        if (state === 'shown') latest().onShown?.();
      },
      onTap: (point, at) => latest().onTap?.(point, at),
      onCameraMoveStarted: (by) => latest().onCameraMoveStarted?.(by),
      onCameraMove: (camera) => latest().onCameraMove?.(camera),
      onCameraIdle: (by) => latest().onCameraIdle?.(by),
    };
    const room = container.current as HTMLDivElement;
    const { camera, controller, before } = latest();
    let detach = () => {};
    const end = openSurface(
      room,
      { camera: controller?.plan(room, camera) ?? (() => camera), before },
      events,
      (opened) => {
        setSurface(opened);
        if (controller) detach = controller.attach(opened.map);
      },
    );
    return () => {
      end();
      detach();
      setSurface(undefined);
    };
  }, [attempt]);

  useEffect(() => surface?.showGround(look, language), [surface, look, language]);
  useEffect(() => surface?.allow({ scroll, zoom, rotate, tilt }), [surface, scroll, zoom, rotate, tilt]);
  useEffect(() => surface?.showShapes(polygons), [surface, polygons]);
  useEffect(
    () => surface?.showMarkers(ownPosition ? [dotAt(ownPosition), ...markers] : markers),
    [surface, markers, ownPosition],
  );

  return (
    <div className={styles.map} data-look={look}>
      <div ref={container} className={styles.ground} />
      <MapNotice ground={ground} onReload={() => setAttempt(attempt + 1)} />
    </div>
  );
});

const dotAt = (position: GeoPoint): MapMarker => ({
  id: 'own-position',
  position,
  picture: ownPositionBitmap(),
  anchor: [0.5, 0.5],
  zIndex: -1,
});
