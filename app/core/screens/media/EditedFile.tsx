import { useState } from 'react';
import { fileKind } from '../../data/fileKind.ts';
import type { PickedFile } from '../../models/PickedFile.ts';
import { Icon } from '../../widgets/icons/Icon.tsx';
import { FilePicture } from '../../widgets/media/FilePicture.tsx';
import { VideoMark } from '../../widgets/media/VideoMark.tsx';
import styles from './EditedFile.module.css';

/** Preview of a picked file. A file that cannot be previewed is shown as an icon with its name. */
export function EditedFile({ file, fit }: { file: PickedFile; fit: 'cover' | 'contain' }) {
  const kind = fileKind(file);
  const [brokenFile, setBrokenFile] = useState<PickedFile>();
  if (kind === 'other' || file === brokenFile)
    return (
      <span className={styles.document}>
        <Icon name={kind === 'other' ? 'file-lines' : 'video'} size={30} />
        <bdi>{file.name}</bdi>
      </span>
    );
  return (
    <>
      <FilePicture file={file} fit={fit} onFail={() => setBrokenFile(file)} />
      {kind === 'video' && <VideoMark />}
    </>
  );
}
