import { tr } from '#core/localization/tr.ts';
import { Service } from '#core/models/Service.ts';
import type { ServiceOrder } from '#core/models/ServiceOrder.ts';

/**
 * Returns the service with this code, or a placeholder if there is none. If several services share the code, returns
 * the first one.
 *
 * Call this function while rendering, so that the name of the placeholder follows the app language.
 */
export function serviceOf(code: string | undefined, services: readonly Service[] = []): Service {
  const unknown = tr('undefined_service');
  return (
    services.find((service) => service.code === code) ?? new Service({ code: '0', nameAr: unknown, nameEn: unknown })
  );
}

/** Name of the ordered service, shown as the provider's specialty. Undefined if the service is unknown. */
export function specialtyOf(order: ServiceOrder | undefined, services: readonly Service[] | undefined) {
  // An empty string leaves the card blank while the services are loading. Undefined would show "no specialty".
  if (!services) return '';
  return services.find(({ code }) => code === order?.serviceCode)?.name;
}
