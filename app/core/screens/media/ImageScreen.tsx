import { type UIEvent, useLayoutEffect, useRef, useState } from 'react';
import { tr } from '../../localization/tr.ts';
import styles from './ImageScreen.module.css';
import { Viewer } from './Viewer.tsx';
import { ZoomablePicture } from './ZoomablePicture.tsx';

/** Full-screen gallery. The user can swipe through the pictures and zoom in. */
export function ImageScreen({ urls, index }: { urls: string[]; index: number }) {
  const pages = useRef<HTMLUListElement>(null);
  const [current, setCurrent] = useState(index);

  useLayoutEffect(() => {
    pages.current?.children[index]?.scrollIntoView({ behavior: 'instant', inline: 'center' });
  }, [index]);

  function updateCurrent({ currentTarget: { scrollLeft, clientWidth } }: UIEvent) {
    // `scrollLeft` is negative in right-to-left layouts.
    setCurrent(Math.round(Math.abs(scrollLeft) / clientWidth));
  }

  return (
    <Viewer title={tr('image')}>
      <ul ref={pages} className={styles.pages} onScroll={updateCurrent}>
        {urls.map((url, pageIndex) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: The same picture can occur twice, and pictures are never reordered.
          <li key={pageIndex}>
            <ZoomablePicture url={url} pagesAway={Math.abs(pageIndex - current)} />
          </li>
        ))}
      </ul>
    </Viewer>
  );
}
