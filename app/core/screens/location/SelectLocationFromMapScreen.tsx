import { observer } from 'mobx-react-lite';
import type { GeoPoint } from '#wire/values.ts';
import { tr } from '../../localization/tr.ts';
import { useEntry } from '../../navigation/EntryContext.ts';
import { FilledButton } from '../../widgets/buttons/FilledButton.tsx';
import { Icon } from '../../widgets/icons/Icon.tsx';
import { LoadingIndicator } from '../../widgets/LoadingIndicator.tsx';
import { CentrePin } from '../../widgets/map/CentrePin.tsx';
import { MapView } from '../../widgets/map/MapView.tsx';
import { useStateObject } from '../../widgets/useStateObject.ts';
import { VisuallyHiddenHeading } from '../../widgets/VisuallyHiddenHeading.tsx';
import { SelectLocationFromMapProvider } from './SelectLocationFromMapProvider.ts';
import styles from './SelectLocationFromMapScreen.module.css';

/** Result of the screen, unless the user goes back. */
export interface SelectedLocation {
  location: GeoPoint;
  /** Undefined if the place has no known address. */
  address: string | undefined;
}

/** Lets the user select a place by moving the map under a fixed pin. */
export const SelectLocationFromMapScreen = observer(function SelectLocationFromMapScreen({
  initialLocation,
}: {
  initialLocation: GeoPoint;
}) {
  const screen = useEntry<SelectedLocation>();
  const map = useStateObject(() => new SelectLocationFromMapProvider(initialLocation, () => !screen.isCovered));
  const { selectedLocation: location, address, isLoading, bearing } = map;

  return (
    <div className={styles.screen}>
      <VisuallyHiddenHeading>{tr('location')}</VisuallyHiddenHeading>
      <MapView
        camera={{ target: initialLocation, zoom: 12 }}
        controller={map.mapController}
        ownPosition={map.userPosition.point}
        onCameraMove={map.onCameraMove}
        onCameraIdle={map.onCameraIdle}
      />
      <CentrePin />
      <button type="button" className={styles.back} aria-label={tr('back')} onClick={screen.goBack}>
        <Icon name="arrow-left" size={18} directional />
      </button>
      {bearing !== 0 && (
        <button
          type="button"
          className={styles.compass}
          style={{ rotate: `${-bearing}deg` }}
          aria-label={tr('turn_north')}
          onClick={map.turnNorth}
        >
          <Icon name="arrow-up" size={18} color="danger" />
        </button>
      )}
      <div className={styles.foot}>
        <button
          type="button"
          className={styles.ownPosition}
          aria-label={tr('my_location')}
          onClick={map.goToOwnPosition}
        >
          <Icon name="location-crosshairs" size={20} />
        </button>
        <div className={styles.panel}>
          {isLoading ? (
            <LoadingIndicator />
          ) : (
            <>
              <p>{address}</p>
              <FilledButton color="title" textSize={23} onClick={() => screen.close({ location, address })}>
                {tr('select here')}
              </FilledButton>
            </>
          )}
        </div>
      </div>
    </div>
  );
});
