import campaign from '../../theme/art/states/campaign-small.svg';
import { Picture } from './Picture.tsx';

const photo = '/pictures/blog.jpg';
const space = { width: '16rem', height: '12rem', borderRadius: '0.8rem', overflow: 'hidden' };

export const Photo = () => (
  <div style={space}>
    <Picture url={photo} />
  </div>
);

export const Whole = () => (
  <div style={space}>
    <Picture url={photo} fit="contain" />
  </div>
);

export const Broken = () => (
  <div style={space}>
    <Picture url="data:image/png,broken" />
  </div>
);

export const WithoutPicture = () => (
  <div style={space}>
    <Picture url={undefined} placeholder={campaign} />
  </div>
);
