import { observer } from 'mobx-react-lite';
import { tr } from '../../../localization/tr.ts';
import { Icon } from '../../../widgets/icons/Icon.tsx';
import { Picture } from '../../../widgets/pictures/Picture.tsx';
import { showVideo } from '../../media/mediaScreens.tsx';
import type { ContentProps } from './ContentProps.ts';
import styles from './contents.module.css';
import { SendingRing } from './SendingRing.tsx';

/** A still of the video, or its own first frame where none came with it. */
export const VideoTile = observer(function VideoTile({ item, unsent }: ContentProps) {
  const { address, chatMessage } = item;
  // The frame of a video that was sent from here stands there already.
  const still = address.startsWith('blob:') ? undefined : chatMessage.thumbnail;
  return (
    <button type="button" className={styles.video} aria-label={tr('video')} onClick={() => showVideo([address])}>
      <Picture address={still || address} video={!still} />
      {unsent ? <SendingRing unsent={unsent} /> : <Icon name="circle-play" size={50} color="surface" />}
    </button>
  );
});
