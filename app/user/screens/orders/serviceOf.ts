import { tr } from '#core/localization/tr.ts';
import { Service } from '#core/models/Service.ts';
import type { ServiceOrder } from '#core/models/ServiceOrder.ts';

/** What was ordered, withdrawn services included. Of several with one code it is the first. To be asked while drawing. */
export function serviceOf(code: string | undefined, services: readonly Service[] = []): Service {
  const unknown = tr('undefined_service');
  return (
    services.find((service) => service.code === code) ?? new Service({ code: '0', nameAr: unknown, nameEn: unknown })
  );
}

/** What a provider does for an order, on their card. One who does something unknown has no specialty there. */
export function specialtyOf(order: ServiceOrder | undefined, services: readonly Service[] | undefined) {
  // Nothing is said before the services are known.
  if (!services) return '';
  return services.find(({ code }) => code === order?.serviceCode)?.name;
}
