import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { tr } from '../../../localization/tr.ts';
import { Picture } from '../../../widgets/pictures/Picture.tsx';
import { showImages } from '../../media/mediaScreens.tsx';
import type { ContentProps } from './ContentProps.ts';
import styles from './contents.module.css';
import { SendingRing } from './SendingRing.tsx';

/** Aspect ratios (width / height) of photos, by URL. A photo that is shown again has the right size immediately. */
const aspectRatios = new Map<string, number>();

/** A photo. Its bubble takes the aspect ratio of the photo as soon as the photo is loaded. */
export const Photo = observer(function Photo({ item, unsent }: ContentProps) {
  const { fileUrl } = item;
  const [aspectRatio, setAspectRatio] = useState(() => aspectRatios.get(fileUrl) ?? 1);

  function storeAspectRatio({ naturalWidth, naturalHeight }: HTMLImageElement) {
    if (!naturalWidth || !naturalHeight) return;
    aspectRatios.set(fileUrl, naturalWidth / naturalHeight);
    setAspectRatio(naturalWidth / naturalHeight);
  }

  return (
    <button
      type="button"
      className={styles.photo}
      style={{ '--shape': aspectRatio }}
      aria-label={tr('image')}
      onClick={() => showImages([fileUrl])}
      onLoadCapture={({ target }) => target instanceof HTMLImageElement && storeAspectRatio(target)}
    >
      <Picture url={fileUrl} eager />
      <SendingRing unsent={unsent} />
    </button>
  );
});
