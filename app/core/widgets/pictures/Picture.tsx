import clsx from 'clsx';
import { useState } from 'react';
import { Spinner } from '../Spinner.tsx';
import { MediaRetryButton } from './MediaRetryButton.tsx';
import styles from './Picture.module.css';
import { usePictureRetry } from './usePictureRetry.ts';

interface Props {
  url: string | undefined;
  /** Whether `url` is the address of a video. The first frame of the video is shown. */
  video?: boolean;
  /** Description for screen readers. They skip pictures that have none. */
  alt?: string;
  /** As in CSS `object-fit`. */
  fit?: 'cover' | 'contain' | 'fill';
  /** Loads the picture immediately. By default, it is loaded when it comes near the viewport. */
  eager?: boolean;
  /** URL of the picture that is shown if there is no `url`. */
  placeholder?: string;
  className?: string;
  /** Called if the picture fails to load or the browser cannot decode it. */
  onFail?: () => void;
}

/**
 * A picture from the network that fills its space. It loads when it comes near the viewport. After a failure, it shows
 * a retry button and retries automatically as soon as the network is back.
 */
export function Picture({ url, placeholder, className, ...picture }: Props) {
  const source = url || placeholder;
  return (
    <span className={clsx(styles.space, className)}>
      {source && <LoadingPicture key={source} url={source} {...picture} />}
    </span>
  );
}

function LoadingPicture({ url, video, eager, alt = '', fit = 'cover', onFail }: Omit<Props, 'url'> & { url: string }) {
  const [state, setState] = useState<'loading' | 'shown' | 'failed'>('loading');

  const retry = () => setState('loading');
  usePictureRetry(state === 'failed', retry);
  if (state === 'failed') return <MediaRetryButton onClick={retry} />;

  /** Shows a cached picture immediately, without the fade-in. */
  const showIfCached = (image: HTMLImageElement | null) => {
    if (image?.complete && image.naturalWidth > 0) setState('shown');
  };
  const commonProps = {
    className: clsx(styles.picture, state === 'shown' && styles.shown),
    style: { objectFit: fit },
    onError: () => {
      setState('failed');
      onFail?.();
    },
  };
  const show = () => setState('shown');
  return (
    <>
      {state === 'loading' && <Spinner className={styles.spinner} />}
      {video ? (
        // Without a time in the URL, mobile browsers do not show any frame of the video.
        <video
          {...commonProps}
          src={`${url}#t=0.001`}
          aria-label={alt}
          preload="metadata"
          muted
          playsInline
          onLoadedData={show}
        />
      ) : (
        <img
          {...commonProps}
          ref={showIfCached}
          src={url}
          alt={alt}
          loading={eager ? 'eager' : 'lazy'}
          decoding="async"
          // Large photos take a while to decode. Without waiting, the fade-in would end before the photo is visible.
          onLoad={({ currentTarget }) => currentTarget.decode().then(show, show)}
        />
      )}
    </>
  );
}
