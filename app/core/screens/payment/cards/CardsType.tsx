import clsx from 'clsx';
import { useState } from 'react';
import type { PaymentMethod } from '../../../models/PaymentMethod.ts';
import mada from '../../../theme/art/stand-ins/card-mada.svg';
import mastercard from '../../../theme/art/stand-ins/card-mastercard.svg';
import visa from '../../../theme/art/stand-ins/card-visa.svg';
import { Icon } from '../../../widgets/icons/Icon.tsx';
import styles from './CardsType.module.css';

const brands = { visa, mastercard, mada };
const brandNames = Object.keys(brands) as (keyof typeof brands)[];

/**
 * Shows the accepted card brands, with `savedBrand` marked. For a new card, the user can mark any brand. This has no
 * effect, because the services determine the brand from the card number.
 */
export function CardsType({ savedBrand }: { savedBrand?: PaymentMethod['logo'] | undefined }) {
  const [markedBrand, setMarkedBrand] = useState(savedBrand ?? 'visa');
  return (
    <div className={styles.strip} inert={savedBrand !== undefined}>
      <div className={styles.brands}>
        {brandNames.map((name) => (
          <button
            key={name}
            type="button"
            className={clsx(styles.brand, name === markedBrand && styles.marked)}
            aria-label={name}
            aria-pressed={name === markedBrand}
            onClick={() => setMarkedBrand(name)}
          >
            <img src={brands[name]} alt="" />
            {name === markedBrand && <Icon name="circle-check" size={16} className={styles.tick} />}
          </button>
        ))}
      </div>
      <div className={styles.dots} aria-hidden="true">
        {brandNames.map((name) => (
          <button
            key={name}
            type="button"
            tabIndex={-1}
            className={clsx(name === markedBrand && styles.current)}
            onClick={() => setMarkedBrand(name)}
          />
        ))}
      </div>
    </div>
  );
}
