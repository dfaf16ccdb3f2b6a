import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { UploadImageWidget } from './UploadImageWidget.tsx';

export const AnyPicture = () => <UploadImageWidget onClick={() => {}} />;

export const Identity = observer(() => (
  <UploadImageWidget onClick={() => {}}>{tr('upload_identity_image')}</UploadImageWidget>
));

export const Uploading = () => <UploadImageWidget busy onClick={() => {}} />;
