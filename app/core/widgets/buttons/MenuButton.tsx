import { observer } from 'mobx-react-lite';
import { type KeyboardEvent, useState } from 'react';
import { useEntry } from '../../navigation/EntryContext.ts';
import { openMenu } from '../../navigation/navigation.ts';
import { type AppColor, colorVariable } from '../../theme/AppColors.ts';
import { Icon } from '../icons/Icon.tsx';
import type { IconName } from '../icons/icons.ts';
import { Spinner } from '../Spinner.tsx';
import { ButtonFrame, type ButtonFrameProps } from './ButtonFrame.tsx';
import styles from './MenuButton.module.css';

export interface MenuItem {
  label: string;
  icon?: IconName;
  color?: AppColor;
  /** If this returns a promise, the menu stays open and shows a spinner until the promise settles. */
  onClick: () => unknown;
}

interface Props extends Omit<ButtonFrameProps, 'onClick'> {
  items: readonly MenuItem[];
}

/** A button that opens a small menu beside it. */
export function MenuButton({ items, ...button }: Props) {
  return (
    <ButtonFrame
      {...button}
      aria-haspopup="menu"
      onClick={({ currentTarget }) => openMenu(<Menu items={items} />, currentTarget)}
    />
  );
}

const Menu = observer(function Menu({ items }: { items: readonly MenuItem[] }) {
  const menu = useEntry();
  const [chosen, setChosen] = useState<MenuItem>();

  async function choose(item: MenuItem) {
    setChosen(item);
    try {
      await item.onClick();
    } finally {
      menu.close();
    }
  }

  return (
    <div ref={focusFirst} role="menu" className={styles.menu} onKeyDown={moveFocus}>
      {items.map((item) => (
        <button
          key={item.label}
          type="button"
          role="menuitem"
          disabled={chosen !== undefined}
          style={{ color: item.color && colorVariable(item.color) }}
          onClick={() => choose(item)}
        >
          {item.icon && <Icon name={item.icon} size={18} color={item.color ?? 'hint'} />}
          {item.label}
          {item === chosen && <Spinner />}
        </button>
      ))}
    </div>
  );
});

const focusFirst = (menu: HTMLElement | null) => (menu?.firstElementChild as HTMLElement | null)?.focus();

function moveFocus(event: KeyboardEvent<HTMLElement>): void {
  const { key, currentTarget: menu, target } = event;
  if (key !== 'ArrowDown' && key !== 'ArrowUp') return;
  event.preventDefault();
  const items = [...menu.children] as HTMLElement[];
  const step = key === 'ArrowDown' ? 1 : -1;
  items.at((items.indexOf(target as HTMLElement) + step) % items.length)?.focus();
}
