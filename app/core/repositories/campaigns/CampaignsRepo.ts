// All that the app asks and does about advertisements of property: one object, whose parts are the files beside this one.

import * as searches from './searches.ts';

export const CampaignsRepo = {
  instance: { ...searches },
};
