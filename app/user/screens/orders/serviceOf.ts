import { tr } from '#core/localization/tr.ts';
import { Service } from '#core/models/Service.ts';

/** What was ordered, withdrawn services included. Of several with one code it is the first. To be asked while drawing. */
export function serviceOf(code: string | undefined, services: readonly Service[] = []): Service {
  const unknown = tr('undefined_service');
  return (
    services.find((service) => service.code === code) ?? new Service({ code: '0', nameAr: unknown, nameEn: unknown })
  );
}
