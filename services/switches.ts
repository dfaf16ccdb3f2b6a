// External services that the console can switch off, to test how the app copes without them.

import type { ExternalService, StartService } from './Services.ts';

export const externalServices: readonly ExternalService[] = ['national-sign-on', 'sms', 'providers'];

export const startSwitches: StartService = async ({ sql }) => {
  await sql.run('CREATE TABLE IF NOT EXISTS switched_off (service text PRIMARY KEY)');
  return {
    switches: {
      async isOn(service) {
        return (await sql.query('SELECT service FROM switched_off WHERE service = $1', [service])).length === 0;
      },
      async set(service, isOn) {
        const change = isOn
          ? 'DELETE FROM switched_off WHERE service = $1'
          : 'INSERT INTO switched_off VALUES ($1) ON CONFLICT DO NOTHING';
        await sql.query(change, [service]);
      },
    },
  };
};
