import film from '../../../../e2e/media/property-video-short.mp4';
import { ImagesVideosSlider } from './ImagesVideosSlider.tsx';

const photos = ['/pictures/blog.jpg', '/icons/app-icon-512.png'];
const drawing =
  '<svg xmlns="http://www.w3.org/2000/svg" width="400" height="300"><rect width="400" height="300" fill="#f8cb4e"/></svg>';
const file = new File([drawing], 'drawing.svg', { type: 'image/svg+xml' });

export const PicturesWithVideo = () => <ImagesVideosSlider height="20rem" imageUrls={photos} movieUrls={[film]} />;

export const WholePictures = () => <ImagesVideosSlider height="25rem" fit="contain" imageUrls={photos} />;

export const OnePicture = () => <ImagesVideosSlider height="20rem" imageUrls={photos.slice(0, 1)} />;

export const FilesOfThisPhone = () => <ImagesVideosSlider height="20rem" localFiles={[file, file]} />;

export const BrokenPicture = () => (
  <ImagesVideosSlider height="20rem" imageUrls={['data:image/png,broken', ...photos]} />
);

export const WithoutPictures = () => <ImagesVideosSlider height="20rem" localFiles={[]} />;
