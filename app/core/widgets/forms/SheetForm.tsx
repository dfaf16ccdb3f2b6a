import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { tr } from '../../localization/tr.ts';
import { useForm } from '../../navigation/EntryContext.ts';
import { FilledButton } from '../buttons/FilledButton.tsx';
import { Icon } from '../icons/Icon.tsx';
import type { IconName } from '../icons/icons.ts';
import { Form } from './Form.tsx';
import { RequiredStar } from './RequiredStar.tsx';
import { SheetButtons } from './SheetButtons.tsx';
import styles from './SheetForm.module.css';

interface Props {
  icon: IconName;
  iconSize?: number;
  title: string;
  message: string;
  children: ReactNode;
  canSend?: boolean;
  /** Default: "Send". */
  submitLabel?: string;
  /** Makes the submit button red, for a deletion that cannot be undone. */
  isDeletion?: boolean;
  onSubmit: () => void;
  onCancel: () => void;
}

/** A sheet with a form: a question, the fields for the answer, and the buttons "send" and "cancel". */
export const SheetForm = observer(function SheetForm({
  icon,
  iconSize = 35,
  title,
  message,
  children,
  canSend = true,
  submitLabel = tr('sending'),
  isDeletion,
  onSubmit,
  onCancel,
}: Props) {
  useForm();
  return (
    <Form className={styles.form} onSubmit={onSubmit}>
      <span className={styles.badge}>
        <Icon name={icon} size={iconSize} color="title" />
      </span>
      <h2>
        {title}
        <RequiredStar required isFilled={canSend} />
      </h2>
      <p>{message}</p>
      {children}
      <SheetButtons>
        <FilledButton type="submit" color={isDeletion ? 'danger' : 'action'} textSize={18} disabled={!canSend}>
          {submitLabel}
        </FilledButton>
        <FilledButton color="page" textColor="hint" textSize={18} onClick={onCancel}>
          {tr('cancel')}
        </FilledButton>
      </SheetButtons>
    </Form>
  );
});
