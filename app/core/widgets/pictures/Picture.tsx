import clsx from 'clsx';
import { useState } from 'react';
import { Spinner } from '../Spinner.tsx';
import { LoadAgain } from './LoadAgain.tsx';
import styles from './Picture.module.css';
import { useSecondTry } from './useSecondTry.ts';

interface Props {
  address: string | undefined;
  /** The address is that of a video, whose first frame shows. */
  video?: boolean;
  /** What a screen reader says. Without it the picture is an ornament. */
  alt?: string;
  /** How it meets the shape of its space: cut at the edges, whole, or stretched. */
  fit?: 'cover' | 'contain' | 'fill';
  /** Loads although it cannot be seen yet, because it will be in a moment. */
  eager?: boolean;
  /** The address of what stands there when there is no picture. */
  placeholder?: string;
  className?: string;
  /** It did not come, or is none to this browser. */
  onFail?: () => void;
}

/**
 * A photo from the network, as large as the space that it is given. It loads when it comes near the screen. When that
 * failed, it tries again by itself once the network is back, and people can ask for it.
 */
export function Picture({ address, placeholder, className, ...picture }: Props) {
  const source = address || placeholder;
  return (
    <span className={clsx(styles.space, className)}>
      {source && <LoadingPicture key={source} address={source} {...picture} />}
    </span>
  );
}

function LoadingPicture({
  address,
  video,
  eager,
  alt = '',
  fit = 'cover',
  onFail,
}: Omit<Props, 'address'> & { address: string }) {
  const [state, setState] = useState<'loading' | 'shown' | 'failed'>('loading');

  const tryAgain = () => setState('loading');
  useSecondTry(state === 'failed', tryAgain);
  if (state === 'failed') return <LoadAgain onClick={tryAgain} />;

  /** What the browser still has at hand is there at once, without the fade. */
  const showAtOnce = (image: HTMLImageElement | null) => {
    if (image?.complete && image.naturalWidth > 0) setState('shown');
  };
  const look = {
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
        // Phones draw a frame only of a video that is asked for a moment of it.
        <video
          {...look}
          src={`${address}#t=0.001`}
          aria-label={alt}
          preload="metadata"
          muted
          playsInline
          onLoadedData={show}
        />
      ) : (
        <img
          {...look}
          ref={showAtOnce}
          src={address}
          alt={alt}
          loading={eager ? 'eager' : 'lazy'}
          decoding="async"
          // A large photo takes a while to unpack, and would fade in as nothing.
          onLoad={({ currentTarget }) => currentTarget.decode().then(show, show)}
        />
      )}
    </>
  );
}
