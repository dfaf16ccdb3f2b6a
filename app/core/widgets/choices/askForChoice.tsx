import { tr } from '../../localization/tr.ts';
import { openSheet } from '../../navigation/navigation.ts';
import { VisuallyHiddenHeading } from '../VisuallyHiddenHeading.tsx';
import styles from './askForChoice.module.css';
import { ChoicesList } from './ChoicesList.tsx';

export type ChoiceItem<Value> = { value: Value; label: string };

/** Shows a list of choices in a sheet. Resolves to undefined if the user closes the sheet without choosing. */
export function askForChoice<Value extends string | number>(
  items: readonly ChoiceItem<Value>[],
  chosen: Value | undefined,
): Promise<Value | undefined> {
  const sheet = openSheet<Value>((handle) => (
    <>
      <VisuallyHiddenHeading>{tr('select here')}</VisuallyHiddenHeading>
      <ChoicesList className={styles.choices} items={items} value={chosen} onChange={handle.close} />
    </>
  ));
  return sheet.result;
}
