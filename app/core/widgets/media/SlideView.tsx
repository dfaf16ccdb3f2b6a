import { observer } from 'mobx-react-lite';
import { fileKind } from '../../data/fileKind.ts';
import { tr } from '../../localization/tr.ts';
import type { PickedFile } from '../../models/PickedFile.ts';
import { openDialog } from '../../navigation/navigation.ts';
import { Picture } from '../pictures/Picture.tsx';
import { FileImage } from './FileImage.tsx';
import { FilePicture } from './FilePicture.tsx';
import styles from './SlideView.module.css';
import type { Slide } from './slides.ts';
import { VideoMark } from './VideoMark.tsx';

interface Props {
  slide: Slide;
  fit: 'cover' | 'contain' | undefined;
}

export function SlideView({ slide, fit }: Props) {
  if (slide.kind === 'file') return <FileSlide file={slide.file} />;
  if (slide.kind === 'movie')
    return (
      <div className={styles.movie}>
        <Picture url={slide.url} video />
        <VideoMark />
      </div>
    );
  return <Picture url={slide.url} eager fit={slide.kind === 'image' ? fit : 'cover'} />;
}

/** A picked file. A tap on a picture opens it in full size. */
const FileSlide = observer(function FileSlide({ file }: { file: PickedFile }) {
  if (fileKind(file) !== 'picture') return <FilePicture file={file} eager />;
  return (
    <button
      type="button"
      className={styles.file}
      aria-label={tr('image')}
      onClick={() => openDialog(<FileImage file={file} />)}
    >
      <FilePicture file={file} eager />
    </button>
  );
});
