import { observer } from 'mobx-react-lite';
import { Icon } from '../../widgets/icons/Icon.tsx';
import { Spinner } from '../../widgets/Spinner.tsx';
import { EditedFile } from './EditedFile.tsx';
import styles from './EditedFiles.module.css';
import type { MultiImagesEditProvider } from './MultiImagesEditProvider.ts';

/** Row of thumbnails of all files in the editor. Tapping one selects it. */
export const EditedFiles = observer(function EditedFiles({ state }: { state: MultiImagesEditProvider }) {
  return (
    <ul className={styles.strip}>
      {state.shownFiles.map(({ file, preview }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: Two files can have the same name, and files are never reordered.
        <li key={index}>
          <button
            type="button"
            aria-label={file.name}
            aria-current={file === state.selected}
            onClick={() => state.select(file)}
          >
            {preview ? <EditedFile file={preview} fit="cover" /> : <Spinner />}
            {file === state.selected && <Icon name="check" size={70} color="action" />}
          </button>
        </li>
      ))}
    </ul>
  );
});
