import clsx from 'clsx';
import { observer } from 'mobx-react-lite';
import { useId } from 'react';
import { tr } from '#core/localization/tr.ts';
import { ButtonFrame } from '#core/widgets/buttons/ButtonFrame.tsx';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import { MarketForPropertyProvider } from './MarketForPropertyProvider.ts';
import styles from './MarketForPropertyScreen.module.css';

/** The services. Each number is the end of two translation keys: `Property_market_title_2`, `Property_market_des_2`. */
const services = [2, 3, 4, 5, 6, 7, 8] as const;

/** Lists the platform's services for marketing a property, with a button to call the platform. */
export const MarketForPropertyScreen = observer(function MarketForPropertyScreen() {
  const marketing = useStateObject(() => new MarketForPropertyProvider());
  return (
    <BaseScaffold
      title={tr('Property market')}
      footer={
        <footer className={styles.footer}>
          <ButtonFrame
            className={styles.call}
            busy={marketing.phoneNumber.state === 'loading'}
            onClick={marketing.goNext}
          >
            <Icon name="phone" size={20} />
            {tr('account_connect_us')}
            <Icon name="chevron-right" size={16} directional />
          </ButtonFrame>
        </footer>
      }
    >
      <ul className={styles.list}>
        {services.map((number, index) => (
          <Service
            key={number}
            title={tr(`Property_market_title_${number}`)}
            description={tr(`Property_market_des_${number}`)}
            isOpen={marketing.selectedIndex === index}
            onClick={() => marketing.changeSelectItem(index)}
          />
        ))}
      </ul>
    </BaseScaffold>
  );
});

interface ServiceProps {
  title: string;
  description: string;
  isOpen: boolean;
  onClick: () => void;
}

function Service({ title, description, isOpen, onClick }: ServiceProps) {
  const id = useId();
  return (
    <li className={clsx(styles.service, isOpen && styles.open)}>
      <button type="button" aria-expanded={isOpen} aria-controls={id} onClick={onClick}>
        {title}
        <Icon name="circle-check" size={20} />
      </button>
      <div className={styles.description} id={id} inert={!isOpen}>
        <p>{description}</p>
      </div>
    </li>
  );
}
