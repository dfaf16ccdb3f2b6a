// Remote configuration: text values that the app fetches, and that administrators can change in the console.

import type { StartService } from '../Services.ts';
import { defaultValues } from './defaultValues.ts';

export const startConfig: StartService = async ({ sql, http, address, settings }) => {
  // Holds only the values that were changed. All others are the defaults in defaultValues.ts.
  await sql.run('CREATE TABLE IF NOT EXISTS remote_values (key text PRIMARY KEY, value text NOT NULL)');

  const all = async () => {
    const changed = await sql.query<{ key: string; value: string }>('SELECT key, value FROM remote_values');
    return {
      ...defaultValues(address, settings),
      ...Object.fromEntries(changed.map(({ key, value }) => [key, value])),
    };
  };

  http.get('/services/config', async (context) => context.json(await all()));

  return {
    config: {
      all,
      get: async (key) => (await all())[key],
      async set(key, value) {
        await sql.query(
          `INSERT INTO remote_values (key, value) VALUES ($1, $2) ON CONFLICT (key) DO UPDATE SET value = excluded.value`,
          [key, value],
        );
      },
    },
  };
};
