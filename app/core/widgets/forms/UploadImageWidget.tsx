import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { ButtonFrame, type ButtonFrameProps } from '../buttons/ButtonFrame.tsx';
import { Icon } from '../icons/Icon.tsx';
import styles from './UploadImageWidget.module.css';

/** A large button for choosing a picture or files. */
export const UploadImageWidget = observer(function UploadImageWidget({ children, ...button }: ButtonFrameProps) {
  return (
    <ButtonFrame {...button} className={styles.upload}>
      <span className={styles.prompt}>
        <Icon name="states/upload" size={40} color="selected" />
        {children ?? tr('upload_business')}
      </span>
    </ButtonFrame>
  );
});
