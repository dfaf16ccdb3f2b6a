import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import type { PickedFile } from '../../models/PickedFile.ts';
import { openDialog } from '../../navigation/navigation.ts';
import { fileKind } from '../../services/fileKind.ts';
import { Picture } from '../pictures/Picture.tsx';
import { FileImage } from './FileImage.tsx';
import { FilePicture } from './FilePicture.tsx';
import styles from './SlideView.module.css';
import type { Slide } from './slides.ts';
import { VideoMark } from './VideoMark.tsx';

interface Props {
  slide: Slide;
  fillImages: boolean;
  filesAreVideoStills: boolean;
  /** It comes in a moment. */
  isNext: boolean;
}

export function SlideView({ slide, fillImages, filesAreVideoStills, isNext }: Props) {
  if (slide.kind === 'file') return <FileSlide file={slide.file} isVideoStill={filesAreVideoStills} />;
  const isImage = slide.kind === 'image';
  return (
    <Picture
      address={slide.address}
      video={slide.kind === 'movie'}
      eager={isNext}
      fit={isImage && fillImages ? 'fill' : 'cover'}
      className={isImage && !fillImages ? styles.asWide : undefined}
    />
  );
}

/** A picture opens in full when it is tapped. */
const FileSlide = observer(function FileSlide({ file, isVideoStill }: { file: PickedFile; isVideoStill: boolean }) {
  if (fileKind(file) !== 'picture') return <FilePicture file={file} />;
  return (
    <button
      type="button"
      className={styles.file}
      aria-label={tr('image')}
      onClick={() => openDialog(<FileImage file={file} />)}
    >
      <FilePicture file={file} />
      {isVideoStill && <VideoMark />}
    </button>
  );
});
