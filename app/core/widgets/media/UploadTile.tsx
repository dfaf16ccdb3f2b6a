import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { type FileKind, fileKind } from '../../data/fileKind.ts';
import { tr } from '../../localization/tr.ts';
import type { PickedFile } from '../../models/PickedFile.ts';
import { ButtonFrame } from '../buttons/ButtonFrame.tsx';
import { Icon } from '../icons/Icon.tsx';
import type { IconName } from '../icons/icons.ts';
import { FileName } from './FileName.tsx';
import { FilePicture } from './FilePicture.tsx';
import styles from './UploadTile.module.css';

const iconByKind: Record<FileKind, IconName> = { picture: 'image', video: 'video', other: 'file-lines' };

interface Props {
  kind: FileKind;
  onRemove: () => void;
  children: ReactNode;
}

/** One picture, video or other file of an upload, with a button to remove it. */
export const UploadTile = observer(function UploadTile({ kind, onRemove, children }: Props) {
  return (
    <li className={styles.tile}>
      <div className={styles.content}>
        {children}
        <Icon name={iconByKind[kind]} size={20} className={styles.glyph} />
      </div>
      <ButtonFrame className={styles.remove} aria-label={tr('delete')} onClick={onRemove}>
        <Icon name="xmark" size={12} />
      </ButtonFrame>
    </li>
  );
});

/** A picked file that is not uploaded yet. */
export function FileTile({ file, onRemove }: { file: PickedFile; onRemove: () => void }) {
  const kind = fileKind(file);
  return (
    <UploadTile kind={kind} onRemove={onRemove}>
      {kind === 'other' ? <FileName className={styles.name} name={file.name} /> : <FilePicture file={file} />}
    </UploadTile>
  );
}
