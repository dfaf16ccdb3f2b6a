import { type AppColor, colorVariable } from '../../theme/AppColors.ts';
import styles from './SnackBar.module.css';

interface Props {
  title: string;
  message: string | undefined;
  /** Border color: red for errors, green for success. */
  color: AppColor;
}

/** Short message about the result of an action. */
export function SnackBar({ title, message, color }: Props) {
  return (
    <div className={styles.bar} style={{ borderColor: colorVariable(color) }} role="alert">
      <strong>{title}</strong>
      {message && <p>{message}</p>}
    </div>
  );
}
