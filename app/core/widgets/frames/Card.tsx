import clsx from 'clsx';
import { createContext, type HTMLAttributes, type ReactNode, useContext } from 'react';
import styles from './Card.module.css';
import { RoundedContainer } from './RoundedContainer.tsx';

interface Props extends Omit<HTMLAttributes<HTMLDivElement>, 'title'> {
  /** Its heading. What is in `<small>` there is a note. */
  title?: ReactNode;
}

const IsInCard = createContext(false);

/**
 * The white card with its heading, and room around and between what it holds. An `<hr />` is a fine line across it.
 * `RoundedContainer` is the bare white surface, for what lays itself out.
 */
export function Card({ title, className, children, ...card }: Props) {
  return (
    <RoundedContainer {...card} className={clsx(styles.card, className)}>
      {title && <h2>{title}</h2>}
      <IsInCard value={true}>{children}</IsInCard>
    </RoundedContainer>
  );
}

/** A card of its own for what does not stand on one already. */
export function OwnCard(card: Props) {
  if (!useContext(IsInCard)) return <Card {...card} />;
  return (
    <>
      {card.title && <h2>{card.title}</h2>}
      {card.children}
    </>
  );
}
