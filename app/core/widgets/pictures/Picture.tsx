import clsx from 'clsx';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { tr } from '#core/localization/tr.ts';
import { ButtonFrame } from '../buttons/ButtonFrame.tsx';
import { Icon } from '../icons/Icon.tsx';
import { Spinner } from '../Spinner.tsx';
import styles from './Picture.module.css';

interface Props {
  address: string | undefined;
  /** What a screen reader says. Without it the picture is an ornament. */
  alt?: string;
  /** How it meets the shape of its space: cut at the edges, whole, or stretched. */
  fit?: 'cover' | 'contain' | 'fill';
  /** The address of what stands there when there is no picture. */
  placeholder?: string;
  className?: string;
}

/**
 * A photo from the network, as large as the space that it is given. It loads when it comes near the screen, and can be
 * asked for again when that failed.
 */
export function Picture({ address, placeholder, className, ...picture }: Props) {
  const source = address || placeholder;
  return (
    <span className={clsx(styles.space, className)}>
      {source && <LoadingPicture key={source} address={source} {...picture} />}
    </span>
  );
}

const LoadingPicture = observer(function LoadingPicture({
  address,
  alt = '',
  fit = 'cover',
}: Omit<Props, 'address'> & { address: string }) {
  const [state, setState] = useState<'loading' | 'shown' | 'failed'>('loading');

  if (state === 'failed')
    return (
      <ButtonFrame className={styles.failed} aria-label={tr('reload')} onClick={() => setState('loading')}>
        <Icon name="arrows-rotate" size={24} />
      </ButtonFrame>
    );

  /** What the browser still has at hand is there at once, without the fade. */
  const showAtOnce = (image: HTMLImageElement | null) => {
    if (image?.complete && image.naturalWidth > 0) setState('shown');
  };
  return (
    <>
      {state === 'loading' && <Spinner className={styles.spinner} />}
      <img
        ref={showAtOnce}
        className={clsx(styles.picture, state === 'shown' && styles.shown)}
        style={{ objectFit: fit }}
        src={address}
        alt={alt}
        loading="lazy"
        decoding="async"
        onLoad={() => setState('shown')}
        onError={() => setState('failed')}
      />
    </>
  );
});
