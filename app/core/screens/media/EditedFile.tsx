import type { PickedFile } from '../../models/PickedFile.ts';
import { fileKind } from '../../services/fileKind.ts';
import { Icon } from '../../widgets/icons/Icon.tsx';
import { FilePicture } from '../../widgets/media/FilePicture.tsx';
import { VideoMark } from '../../widgets/media/VideoMark.tsx';
import styles from './EditedFile.module.css';

/** What a picked file looks like. One that shows nothing has the mark of a document and its name. */
export function EditedFile({ file, fit }: { file: PickedFile; fit: 'cover' | 'contain' }) {
  const kind = fileKind(file);
  if (kind === 'other')
    return (
      <span className={styles.document}>
        <Icon name="file-lines" size={30} />
        <bdi>{file.name}</bdi>
      </span>
    );
  return (
    <>
      <FilePicture file={file} fit={fit} />
      {kind === 'video' && <VideoMark />}
    </>
  );
}
