import { useState } from 'react';
import { fileKind } from '../../data/fileKind.ts';
import type { PickedFile } from '../../models/PickedFile.ts';
import { Icon } from '../../widgets/icons/Icon.tsx';
import { FilePicture } from '../../widgets/media/FilePicture.tsx';
import { VideoMark } from '../../widgets/media/VideoMark.tsx';
import styles from './EditedFile.module.css';

/** What a picked file looks like. One that shows nothing has a mark of its kind and its name. */
export function EditedFile({ file, fit }: { file: PickedFile; fit: 'cover' | 'contain' }) {
  const kind = fileKind(file);
  const [broken, setBroken] = useState<PickedFile>();
  if (kind === 'other' || file === broken)
    return (
      <span className={styles.document}>
        <Icon name={kind === 'other' ? 'file-lines' : 'video'} size={30} />
        <bdi>{file.name}</bdi>
      </span>
    );
  return (
    <>
      <FilePicture file={file} fit={fit} onFail={() => setBroken(file)} />
      {kind === 'video' && <VideoMark />}
    </>
  );
}
