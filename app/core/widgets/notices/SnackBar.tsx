import { type AppColor, colorVariable } from '../../theme/AppColors.ts';
import styles from './SnackBar.module.css';

interface Props {
  title: string;
  message: string | undefined;
  /** Of its edge: red tells of an error, green of something done. */
  color: AppColor;
}

/** Says in passing what came of an action. */
export function SnackBar({ title, message, color }: Props) {
  return (
    <div className={styles.bar} style={{ borderColor: colorVariable(color) }} role="alert">
      <strong>{title}</strong>
      {message && <p>{message}</p>}
    </div>
  );
}
