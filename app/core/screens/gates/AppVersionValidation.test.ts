import { expect, test } from 'vitest';
import { setServicesAddress } from '#platform/address.ts';
import { preferences } from '#platform/preferences.ts';
import { remoteConfig } from '#platform/remoteConfig.ts';
import { servicesForTests } from '#testing/services.ts';
import { AppVersionValidation, isNewEnough } from './AppVersionValidation.ts';

test.each([
  ['1.4.0', '1.4.0', true],
  ['1.4.0', '1.4.1', false],
  ['1.4.0', '1.3.9', true],
  ['1.10.0', '1.9.9', true],
  ['1.9.9', '2.0.0', false],
  ['1.4.0', 'abc', true],
  ['1.4.0', '2.0', true],
  ['1.4.0', '', true],
])('version %s satisfies the required version %s: %s', (version, required, may) => {
  expect(isNewEnough(version, required)).toBe(may);
});

test('the required version comes from the remote config, or from the last known config while offline', async () => {
  const { address, config } = await servicesForTests();
  await config.set('user_android_app_version', '9.0.1');
  await config.set('user_android_update_month', '13');
  await remoteConfig.fetch({ olderThanSeconds: 0 });

  setServicesAddress('http://127.0.0.1:9');
  const version = new AppVersionValidation();
  expect(await version.checkAppVersion()).toBe(false);
  expect(version).toMatchObject({ targetVersion: '9.0.1', updateMonthName: undefined, storeUrl: `${address}/` });
  setServicesAddress(address);

  await config.set('user_android_app_version', '1.0.0');
  preferences.set('remote_values', undefined);
  expect(await new AppVersionValidation().checkAppVersion()).toBe(true);
});
