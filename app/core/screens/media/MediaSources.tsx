import { observer } from 'mobx-react-lite';
import type { TextKey } from '../../localization/texts/keys.ts';
import { tr } from '../../localization/tr.ts';
import { ButtonFrame } from '../../widgets/buttons/ButtonFrame.tsx';
import { Icon } from '../../widgets/icons/Icon.tsx';
import type { IconName } from '../../widgets/icons/icons.ts';
import styles from './MediaSources.module.css';

const iconsAndLabels = {
  camera: { icon: 'camera', label: 'camera_selection' },
  video: { icon: 'video', label: 'video_selection' },
  gallery: { icon: 'image', label: 'gallery_selection' },
  file: { icon: 'file-lines', label: 'file_selection' },
} satisfies Record<string, { icon: IconName; label: TextKey }>;

export type MediaSource = keyof typeof iconsAndLabels;

interface Props {
  sources: MediaSource[];
  onChoose: (source: MediaSource) => void;
}

/** Dialog content that offers the sources of photos, videos and files. */
export const MediaSources = observer(function MediaSources({ sources, onChoose }: Props) {
  return (
    <div className={styles.card}>
      <h2>{tr('choose_uploading_type')}</h2>
      <div className={styles.sources}>
        {sources.map((source) => (
          <ButtonFrame key={source} className={styles.source} onClick={() => onChoose(source)}>
            <Icon name={iconsAndLabels[source].icon} size={22} />
            {tr(iconsAndLabels[source].label)}
          </ButtonFrame>
        ))}
      </div>
    </div>
  );
});
