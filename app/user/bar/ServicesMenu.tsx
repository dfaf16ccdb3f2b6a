import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import type { AppNavigationBarState } from './AppNavigationBarState.tsx';
import { OfferedServices } from './OfferedServices.ts';
import styles from './ServicesMenu.module.css';
import { ServicesMenuRow } from './ServicesMenuRow.tsx';

/** Menu above the navigation bar, for ordering services and publishing advertisements. */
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
          {offered.map((service, index) => (
            <ServicesMenuRow
              key={service.id}
              ref={index === 0 ? bar.setFirstServiceRow : undefined}
              title={service.name ?? ''}
              picture={<ServiceIcon url={service.image} />}
              isGeneral={service.orderType === 'service'}
              moreDetails={service.description}
              isExpanded={bar.expandedServiceIndex === index + 1}
              onToggleDescription={() => bar.toggleDescription(index + 1)}
              onPressed={() => bar.orderService(service)}
            />
          ))}
        </ul>
      </div>
    </div>
  );
});

/** Icon of a service. The image is used as a mask, so that the icon takes the text color of its tile. */
function ServiceIcon({ url }: { url: string | undefined }) {
  if (!url) return null;
  return <i className={styles.icon} style={{ '--drawing': `url(${JSON.stringify(url)})` }} />;
}
