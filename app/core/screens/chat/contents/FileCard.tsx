import { observer } from 'mobx-react-lite';
import { tr } from '../../../localization/tr.ts';
import { Icon } from '../../../widgets/icons/Icon.tsx';
import { FileName } from '../../../widgets/media/FileName.tsx';
import type { ContentProps } from './ContentProps.ts';
import styles from './contents.module.css';
import { Ring } from './Ring.tsx';

export const FileCard = observer(function FileCard({ item, unsent }: ContentProps) {
  const { chatMessage, isDownloading, downloadProgress, isFileDownloaded } = item;
  const { name, size } = chatMessage;
  const isTransferring = isDownloading || unsent?.state === 'sending';
  const stateIcon = unsent ? 'arrows-rotate' : isFileDownloaded ? 'circle-check' : 'arrow-down';
  const progress = unsent ? unsent.uploadProgress : downloadProgress && downloadProgress / 100;
  return (
    <button type="button" className={styles.card} disabled={unsent !== undefined} onClick={item.openFile}>
      <span className={styles.file}>
        <Icon name="file-lines" size={30} />
        <FileName name={name} />
        {isTransferring ? <Ring fraction={progress} /> : <Icon name={stateIcon} size={30} />}
      </span>
      <span className={styles.facts}>
        <bdi>{sizeText(size)}</bdi>
        {isDownloading && downloadProgress !== undefined && <span>{downloadProgress}%</span>}
        {isFileDownloaded && <span>{tr('downloaded')}</span>}
      </span>
    </button>
  );
});

/** Translates the unit of a file size. Sizes are always stored in megabytes, with the unit in the sender's language. */
const sizeText = (size = '') => size.replace(/^([\d.]+) \D+$/, `$1 ${tr('megabyte')}`);
