import { observer } from 'mobx-react-lite';
import { tr } from '../../../localization/tr.ts';
import { Icon } from '../../../widgets/icons/Icon.tsx';
import { Picture } from '../../../widgets/pictures/Picture.tsx';
import { showVideo } from '../../media/mediaScreens.tsx';
import type { ContentProps } from './ContentProps.ts';
import styles from './contents.module.css';
import { SendingRing } from './SendingRing.tsx';

/** The thumbnail of a video, or its first frame if the message has no thumbnail. */
export const VideoTile = observer(function VideoTile({ item, unsent }: ContentProps) {
  const { fileUrl, chatMessage } = item;
  // For a video sent from this device, show the first frame of the local file instead of loading a thumbnail.
  const thumbnail = fileUrl.startsWith('blob:') ? undefined : chatMessage.thumbnail;
  return (
    <button type="button" className={styles.video} aria-label={tr('video')} onClick={() => showVideo([fileUrl])}>
      <Picture url={thumbnail || fileUrl} video={!thumbnail} />
      {unsent ? <SendingRing unsent={unsent} /> : <Icon name="circle-play" size={50} color="surface" />}
    </button>
  );
});
