import type { ImgHTMLAttributes } from 'react';
import type { PickedFile } from '../../models/PickedFile.ts';
import { useObjectUrl } from './useObjectUrl.ts';

interface Props extends ImgHTMLAttributes<HTMLImageElement> {
  file: PickedFile;
}

/** A picked picture in its original proportions. */
export function FileImage({ file, alt = '', ...image }: Props) {
  const address = useObjectUrl(file);
  return address && <img {...image} src={address} alt={alt} />;
}
