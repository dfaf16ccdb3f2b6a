// The screens behind the names by which messages, links and code of `core` open them.

import { registerRoutes } from '#core/navigation/routes.ts';

registerRoutes({});
