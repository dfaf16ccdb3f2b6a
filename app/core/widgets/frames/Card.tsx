import clsx from 'clsx';
import { createContext, type HTMLAttributes, type ReactNode, useContext } from 'react';
import styles from './Card.module.css';
import { RoundedContainer } from './RoundedContainer.tsx';

interface Props extends Omit<HTMLAttributes<HTMLDivElement>, 'title'> {
  /** Heading of the card. Text in a `<small>` element is styled as a note. */
  title?: ReactNode;
}

const InsideCardContext = createContext(false);

/**
 * A white card with a heading, padding, and gaps between its children. An `<hr />` draws a thin line across it. For
 * content that needs its own layout, use `RoundedContainer`, the plain white surface.
 */
export function Card({ title, className, children, ...card }: Props) {
  return (
    <RoundedContainer {...card} className={clsx(styles.card, className)}>
      {title && <h2>{title}</h2>}
      <InsideCardContext value={true}>{children}</InsideCardContext>
    </RoundedContainer>
  );
}

/** Puts its children into a `Card`, unless they are already inside one. */
export function EnsureCard(card: Props) {
  if (!useContext(InsideCardContext)) return <Card {...card} />;
  return (
    <>
      {card.title && <h2>{card.title}</h2>}
      {card.children}
    </>
  );
}
