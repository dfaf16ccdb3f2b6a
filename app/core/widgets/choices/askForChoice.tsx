import { tr } from '../../localization/tr.ts';
import { openSheet } from '../../navigation/navigation.ts';
import { SpokenHeading } from '../SpokenHeading.tsx';
import styles from './askForChoice.module.css';
import { ChoicesList } from './ChoicesList.tsx';

export type ListedChoice<Value> = { value: Value; label: string };

/** Offers a list on a sheet. Answers nothing when the person leaves it as it is. */
export function askForChoice<Value extends string | number>(
  items: readonly ListedChoice<Value>[],
  chosen: Value | undefined,
): Promise<Value | undefined> {
  const sheet = openSheet<Value>((opened) => (
    <>
      <SpokenHeading>{tr('select here')}</SpokenHeading>
      <ChoicesList className={styles.choices} items={items} value={chosen} onChange={opened.close} />
    </>
  ));
  return sheet.result;
}
