import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { tr } from '../../../localization/tr.ts';
import { Picture } from '../../../widgets/pictures/Picture.tsx';
import { showImages } from '../../media/mediaScreens.tsx';
import type { ContentProps } from './ContentProps.ts';
import styles from './contents.module.css';
import { SendingRing } from './SendingRing.tsx';

/** Aspect ratios (width / height) of photos shown before, by address. */
const shapes = new Map<string, number>();

/** A photo. Its bubble takes the aspect ratio of the photo as soon as that is known. */
export const Photo = observer(function Photo({ item, unsent }: ContentProps) {
  const { address } = item;
  const [shape, setShape] = useState(() => shapes.get(address) ?? 1);

  function learnShape({ naturalWidth, naturalHeight }: HTMLImageElement) {
    if (!naturalWidth || !naturalHeight) return;
    shapes.set(address, naturalWidth / naturalHeight);
    setShape(naturalWidth / naturalHeight);
  }

  return (
    <button
      type="button"
      className={styles.photo}
      style={{ '--shape': shape }}
      aria-label={tr('image')}
      onClick={() => showImages([address])}
      onLoadCapture={({ target }) => target instanceof HTMLImageElement && learnShape(target)}
    >
      <Picture address={address} eager />
      <SendingRing unsent={unsent} />
    </button>
  );
});
