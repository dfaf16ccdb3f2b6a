import { DynamicLinkService } from '#core/services/DynamicLinkService.ts';

/** Opens the separate app for service providers. */
export function openProviderApp(): void {
  const { instance } = DynamicLinkService;
  void instance.launchPendingUrl(instance.createDynamicLink({ applicationType: 'provider' }));
}
