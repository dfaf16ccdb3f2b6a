import clsx from 'clsx';
import { useState } from 'react';
import { defaultProfilePicture } from '../../models/defaultPictures.ts';
import logo from '../../theme/art/logo/logo.svg';
import person from '../../theme/art/states/person.svg';
import styles from './Avatar.module.css';
import { usePictureRetry } from './usePictureRetry.ts';

interface Props {
  url: string | undefined;
  /** In tenths of a rem. */
  size?: number;
  /** Shown if there is no picture or if it cannot be loaded. */
  placeholder?: 'person' | 'logo';
  className?: string;
}

const placeholders = { person, logo };

/** The round picture of a person or a company. */
export function Avatar({ url, size = 60, placeholder = 'person', className }: Props) {
  const [brokenUrl, setBrokenUrl] = useState<string>();
  const workingUrl = url && url !== brokenUrl ? url : undefined;
  const isLogo = workingUrl ? workingUrl === defaultProfilePicture : placeholder === 'logo';
  usePictureRetry(brokenUrl !== undefined && brokenUrl === url, () => setBrokenUrl(undefined));
  return (
    <img
      className={clsx(styles.avatar, isLogo && styles.logo, className)}
      style={{ fontSize: `${size / 10}rem` }}
      src={workingUrl ?? placeholders[placeholder]}
      alt=""
      loading="lazy"
      onError={() => setBrokenUrl(workingUrl)}
    />
  );
}
