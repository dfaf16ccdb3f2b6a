// The screens behind the names by which messages, links and code of `core` open them, each in a line such as
// `'/order_details_screen': ({ id }) => <OrderDetailsScreen orderId={id} />`.

import { registerRoutes } from '#core/navigation/routes.ts';

registerRoutes({});
