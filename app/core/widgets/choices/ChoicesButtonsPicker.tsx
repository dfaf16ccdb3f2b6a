import clsx from 'clsx';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useRef } from 'react';
import { priceText } from '../../localization/riyals.ts';
import { type AppColor, colorVariable } from '../../theme/AppColors.ts';
import { ButtonFrame } from '../buttons/ButtonFrame.tsx';
import styles from './ChoicesButtonsPicker.module.css';

interface ButtonChoice<Value> {
  value: Value;
  label: string;
  /** Outline color of the button, and its fill color when selected. */
  color?: AppColor;
  /** Shown above the label. Makes the button taller. */
  price?: number | undefined;
}

/**
 * By default, one choice is selected and cannot be deselected. With `isMultiple`, the user can select any number of
 * choices, and `value` lists them in the order of selection.
 */
type Selection<Value> =
  | { isMultiple?: false; value: NoInfer<Value> | undefined; onChange: (value: Value) => void }
  | { isMultiple: true; value: readonly NoInfer<Value>[]; onChange: (values: Value[]) => void };

type Props<Value> = Selection<Value> & {
  choices: readonly ButtonChoice<Value>[];
  /** Fill color of selected buttons that have no `color` of their own. */
  selectedColor?: AppColor;
  /** Corner radius and minimum width of the buttons, in tenths of a rem. */
  borderRadius?: number;
  buttonWidth?: number;
  className?: string;
};

/** A row of buttons to choose from. Scrolls if it is too long. */
export function ChoicesButtonsPicker<Value>({
  choices,
  selectedColor = 'selected',
  borderRadius = 8,
  buttonWidth,
  className,
  ...selection
}: Props<Value>) {
  const row = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => scrollToSelected(row.current), []);

  const isChosen = (value: Value) =>
    selection.isMultiple ? selection.value.includes(value) : selection.value === value;

  function choose(value: Value) {
    if (!selection.isMultiple) selection.onChange(value);
    else if (isChosen(value)) selection.onChange(selection.value.filter((other) => other !== value));
    else selection.onChange([...selection.value, value]);
  }

  const cssVariables = { '--corners': `${borderRadius / 10}rem`, '--min-width': `${(buttonWidth ?? 0) / 10}rem` };
  return (
    <div
      ref={row}
      className={clsx(styles.row, buttonWidth !== undefined && styles.wide, className)}
      style={cssVariables}
    >
      {choices.map(({ value, label, color, price }, index) => (
        <ButtonFrame
          // biome-ignore lint/suspicious/noArrayIndexKey: labels are not unique, and values can be of any type
          key={index}
          className={clsx(
            styles.button,
            color && styles.outlined,
            color === 'special' && styles.light,
            price !== undefined && styles.tall,
          )}
          style={{ '--fill': colorVariable(color ?? selectedColor) }}
          aria-pressed={isChosen(value)}
          onClick={({ currentTarget }) => {
            choose(value);
            // Scroll the button to the center of the row, so that the buttons next to it are visible.
            currentTarget.scrollIntoView({ behavior: 'smooth', block: 'nearest', inline: 'center' });
          }}
        >
          {price !== undefined && <Price>{price}</Price>}
          {label}
        </ButtonFrame>
      ))}
    </div>
  );
}

/** Scrolls the row so that the selected button is in the center. */
function scrollToSelected(row: HTMLDivElement | null): void {
  const chosen = row?.querySelector('[aria-pressed="true"]');
  if (!row || !chosen) return;
  const centerOf = (element: Element) => {
    const { left, width } = element.getBoundingClientRect();
    return left + width / 2;
  };
  row.scrollLeft += centerOf(chosen) - centerOf(row);
}

const Price = observer(({ children }: { children: number }) => <strong>{priceText(children)}</strong>);
