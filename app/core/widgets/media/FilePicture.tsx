import type { ComponentProps } from 'react';
import { fileKind } from '../../data/fileKind.ts';
import type { PickedFile } from '../../models/PickedFile.ts';
import { Picture } from '../pictures/Picture.tsx';
import { useObjectUrl } from './useObjectUrl.ts';

interface Props extends Omit<ComponentProps<typeof Picture>, 'url' | 'video'> {
  file: PickedFile;
}

/** A picked picture, or the first frame of a picked video, read from the local file. */
export function FilePicture({ file, ...picture }: Props) {
  return <Picture {...picture} url={useObjectUrl(file)} video={fileKind(file) !== 'picture'} />;
}
