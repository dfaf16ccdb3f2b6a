import { Picture } from '../pictures/Picture.tsx';
import { UploadTile } from './UploadTile.tsx';
import styles from './uploadingFiles.module.css';
import type { UploadingFiles } from './uploadingFiles.ts';

/** Previously uploaded pictures, followed by videos. */
export function UploadedMedia({ imageUrls = [], videoUrls = [], onRemove }: Omit<UploadingFiles, 'files'>) {
  return (
    <ul className={styles.grid}>
      {imageUrls.map((address, index) => (
        <UploadTile key={address} kind="picture" onRemove={() => onRemove({ kind: 'image', index })}>
          <Picture url={address} />
        </UploadTile>
      ))}
      {videoUrls.map((address, index) => (
        <UploadTile key={address} kind="video" onRemove={() => onRemove({ kind: 'video', index })}>
          <Picture url={address} video />
        </UploadTile>
      ))}
    </ul>
  );
}
