import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import type { AppNavigationBarState } from './AppNavigationBarState.tsx';
import { OfferedServices } from './OfferedServices.ts';
import styles from './ServicesMenu.module.css';
import { ServicesMenuRow } from './ServicesMenuRow.tsx';

/** What can be published and ordered, in a panel above the bar. */
export const ServicesMenu = observer(function ServicesMenu({ bar }: { bar: AppNavigationBarState }) {
  const { services = [] } = OfferedServices.instance;
  const offered = bar.isOffersAccount ? [] : services;

  return (
    <div className={styles.menu} data-open={bar.menuShown || undefined}>
      <button
        type="button"
        className={styles.backdrop}
        aria-label={tr('close')}
        tabIndex={-1}
        onClick={bar.closeMenu}
      />
      <div className={styles.panel} data-short={bar.isOffersAccount || undefined}>
        <ul>
          <ServicesMenuRow
            ref={bar.setAddCampaignRow}
            title={tr('app_nav_menu_add_campaign')}
            picture={<Icon name="plus" size={14} />}
            onPressed={bar.addCampaign}
          />
          {offered.map((service, place) => (
            <ServicesMenuRow
              key={service.id}
              ref={place === 0 ? bar.setFirstServiceRow : undefined}
              title={service.name ?? ''}
              picture={<ServiceIcon address={service.image} />}
              isGeneral={service.orderType === 'service'}
              moreDetails={service.description}
              isUnfolded={bar.expandedServiceIndex === place + 1}
              onUnfold={() => bar.unfold(place + 1)}
              onPressed={() => bar.orderService(service)}
            />
          ))}
        </ul>
      </div>
    </div>
  );
});

/** The catalogue's drawings take the colour of their tile. */
function ServiceIcon({ address }: { address: string | undefined }) {
  if (!address) return null;
  return <i className={styles.icon} style={{ '--drawing': `url(${JSON.stringify(address)})` }} />;
}
