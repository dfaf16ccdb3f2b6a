import clsx from 'clsx';
import { observer } from 'mobx-react-lite';
import { isArabic } from '../../localization/language.ts';
import { Icon } from '../icons/Icon.tsx';
import styles from './Toast.module.css';

export type ToastKind = 'success' | 'failure' | 'alert';

interface Props {
  title: string;
  message: string;
  kind: ToastKind;
}

/** Card of a toast message. The icon is on the right in Arabic and English. */
export const Toast = observer(function Toast({ title, message, kind }: Props) {
  return (
    <div className={clsx(styles.card, styles[kind])} role="alert" dir="ltr">
      <div dir={isArabic() ? 'rtl' : 'ltr'}>
        <strong>{title}</strong>
        <p>{message}</p>
      </div>
      <Icon name={`states/${kind}`} size={36} />
    </div>
  );
});
