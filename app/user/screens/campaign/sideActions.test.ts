import { expect, test } from 'vitest';
import { Campaign } from '#core/models/Campaign.ts';
import type { ServiceOrder } from '#core/models/ServiceOrder.ts';
import { registerRoutes } from '#core/navigation/routes.ts';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import { newPerson, servicesForTests, signInAs } from '#testing/services.ts';
import { photographyCode } from '#wire/directServices.ts';
import { GeoPoint } from '#wire/values.ts';
import { orderPhotos } from './sideActions.tsx';

const { documents } = await servicesForTests();

test('pictures that are ordered on the page of a campaign are taken at its place', async () => {
  let begun: ServiceOrder | undefined;
  registerRoutes({
    '/NewServiceOrderLocationScreen': (_, order) => {
      begun = order;
      return 'place';
    },
  });
  const uid = newPerson('viewer');
  await signInAs(uid, { uid });
  await SettingsProvider.instance.initializeApp();
  const path = `services/${uid}` as const;
  await documents.write({ kind: 'replace', path, data: { code: photographyCode, order_type: 'service' } });

  const locationPoint = new GeoPoint(24.8, 46.6);
  await orderPhotos(new Campaign({ locationPoint, locationName: 'Al Marwah' }));
  expect(begun).toMatchObject({ serviceCode: photographyCode, locationPoint, locationName: 'Al Marwah' });
  await documents.write({ kind: 'delete', path });
});
