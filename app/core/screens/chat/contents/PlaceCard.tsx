import { observer } from 'mobx-react-lite';
import { mapPictureAddress } from '#platform/maps.ts';
import { openMap } from '#platform/openMap.ts';
import { GeoPoint } from '#wire/values.ts';
import { tr } from '../../../localization/tr.ts';
import { Icon } from '../../../widgets/icons/Icon.tsx';
import { Picture } from '../../../widgets/pictures/Picture.tsx';
import type { ContentProps } from './ContentProps.ts';
import styles from './contents.module.css';

/** A place. Tapping it opens the phone's map app. */
export const PlaceCard = observer(function PlaceCard({ item }: ContentProps) {
  const { messageContent: place, name } = item.chatMessage;
  if (!(place instanceof GeoPoint)) return null;
  return (
    <button
      type="button"
      className={styles.card}
      aria-label={name || tr('location')}
      onClick={() => openMap(place, name)}
    >
      <span className={styles.map}>
        <Picture url={mapPictureAddress(place)} />
      </span>
      <span className={styles.place}>
        <Icon name="location-dot" size={22} />
        <span dir="auto">{name || tr('location')}</span>
      </span>
    </button>
  );
});
