import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import film from '../../../../e2e/media/property-video-short.mp4';
import { tr } from '../../localization/tr.ts';
import type { PickedFile } from '../../models/PickedFile.ts';
import { chooseMedia } from '../../screens/media/chooseMedia.tsx';
import { MediaWork } from '../../screens/media/MediaWork.ts';
import { UnfilledButton } from '../buttons/UnfilledButton.tsx';
import { UploadingFilesGridView } from './UploadingFilesGridView.tsx';
import { UploadingFilesListView } from './UploadingFilesListView.tsx';
import type { UploadingFiles } from './uploadingFiles.ts';

/** Holds the lists of files, as a form with uploads does. */
const Upload = observer(function Upload({ View }: { View: typeof UploadingFilesGridView }) {
  const [work] = useState(() => new MediaWork());
  const [files, setFiles] = useState<PickedFile[]>([new File([], 'floor plan.pdf', { type: 'application/pdf' })]);
  const [imageUrls, setImages] = useState(['/pictures/blog.jpg', '/icons/app-icon-512.png']);
  const [videoUrls, setVideos] = useState([film]);

  const remove: UploadingFiles['onRemove'] = ({ kind, index }) => {
    if (kind === 'file') setFiles((all) => all.toSpliced(index, 1));
    else (kind === 'image' ? setImages : setVideos)((all) => all.toSpliced(index, 1));
  };
  const add = async () => {
    const picked = await chooseMedia({ sources: ['camera', 'gallery', 'file'], shortVideos: true, work });
    setFiles((all) => [...all, ...picked]);
  };
  return (
    <>
      <UnfilledButton onClick={add}>{work.isUnderWay ? tr('compressing video') : tr('upload_business')}</UnfilledButton>
      <View files={files} imageUrls={imageUrls} videoUrls={videoUrls} onRemove={remove} />
    </>
  );
});

export const Grid = () => <Upload View={UploadingFilesGridView} />;

export const List = () => <Upload View={UploadingFilesListView} />;
