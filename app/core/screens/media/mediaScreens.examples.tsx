/*
 * Small components that each open a media screen from a button, for trying it out by hand. Those
 * that return files go through `Example`, which waits for the result and lists the name, type and
 * size of each file. The last two only display media, so they need no list.
 */
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { chooseFiles } from '#platform/fileInput.ts';
import film from '../../../../e2e/media/property-video-short.mp4';
import { tr } from '../../localization/tr.ts';
import type { PickedFile } from '../../models/PickedFile.ts';
import { UnfilledButton } from '../../widgets/buttons/UnfilledButton.tsx';
import { FileImage } from '../../widgets/media/FileImage.tsx';
import { chooseMedia } from './chooseMedia.tsx';
import { editImages, pickImage, pickVideo, showImages, showVideo } from './mediaScreens.tsx';

/** Opens a screen and lists the files that it returns. */
const Example = observer(function Example({
  title,
  open,
}: {
  title: string;
  open: () => Promise<PickedFile[] | undefined>;
}) {
  // Undefined until the first result arrives. A later undefined result, as when the user goes
  // back, empties the list again.
  const [files, setFiles] = useState<PickedFile[]>();
  return (
    <>
      <UnfilledButton onClick={async () => setFiles(await open())}>{title}</UnfilledButton>
      <ul dir="ltr">
        {files?.map((file) => (
          <Returned key={file.name} file={file} />
        ))}
      </ul>
    </>
  );
});

/**
 * Only images get a preview. The size counts 1000 bytes as one kB and is rounded, so 2600 bytes
 * appear as 3 kB.
 */
function Returned({ file }: { file: PickedFile }) {
  return (
    <li>
      {file.type.startsWith('image/') && <FileImage file={file} />}
      {file.name}, {file.type}, {Math.round(file.size / 1000)} kB
    </li>
  );
}

/**
 * Turns a single optional file into the list that `Example` expects: one entry, or none if the
 * user picked nothing.
 */
const listOf = async (file: Promise<PickedFile | undefined>) => [await file].filter((found) => found !== undefined);

export const Photo = observer(() => <Example title={tr('pick_image')} open={() => listOf(pickImage())} />);

export const DocumentPhoto = observer(() => (
  <Example title={tr('upload_image_msg')} open={() => listOf(pickImage({ isDocument: true }))} />
));

export const Video = observer(() => <Example title={tr('pick_video')} open={() => listOf(pickVideo())} />);

export const Editor = observer(() => (
  <Example
    title={tr('file_selection')}
    open={async () => {
      const files = await chooseFiles({ multiple: true });
      // An empty choice skips the editor, which would have nothing to edit.
      return files.length > 0 ? editImages(files) : undefined;
    }}
  />
));

/**
 * With `shortVideos`, the video source opens the app's own recorder instead of the phone's camera
 * app, and gallery videos longer than 30 seconds are left out.
 */
export const AnySource = observer(() => (
  <Example
    title={tr('upload_business')}
    open={() => chooseMedia({ sources: ['camera', 'video', 'gallery', 'file'], shortVideos: true })}
  />
));

/**
 * The SVG must be encoded because it contains `100%`, and a bare percent sign would start an
 * escape sequence in a URL.
 */
const plainPicture = (width: number, height: number) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"><rect width="100%" height="100%" fill="teal"/></svg>`,
  )}`;

/** Landscape, portrait, very tall, square and broken. */
const photos = [
  '/pictures/blog.jpg',
  plainPicture(900, 1200),
  plainPicture(300, 2400),
  '/icons/app-icon-512.png',
  'data:image/png,broken',
];

/**
 * The last of these photos has data that cannot be decoded, so the viewer also has to deal with a
 * failed picture.
 */
export const PicturesInFull = observer(() => (
  <UnfilledButton onClick={() => showImages(photos)}>{tr('photos')}</UnfilledButton>
));

export const VideoInFull = observer(() => (
  <UnfilledButton onClick={() => showVideo([film])}>{tr('video')}</UnfilledButton>
));
