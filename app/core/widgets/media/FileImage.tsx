import type { ImgHTMLAttributes } from 'react';
import type { PickedFile } from '../../models/PickedFile.ts';
import { useFileAddress } from './useFileAddress.ts';

interface Props extends ImgHTMLAttributes<HTMLImageElement> {
  file: PickedFile;
}

/** A picked picture in its original proportions. */
export function FileImage({ file, alt = '', ...image }: Props) {
  const address = useFileAddress(file);
  return address && <img {...image} src={address} alt={alt} />;
}
