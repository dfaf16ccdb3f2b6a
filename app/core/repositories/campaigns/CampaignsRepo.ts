// All operations on property advertisements. One object combines the functions of the files in this folder.

import * as defaultImage from './defaultImage.ts';
import * as documents from './documents.ts';
import * as media from './media.ts';
import * as publishing from './publishing.ts';
import * as reports from './reports.ts';
import * as searches from './searches.ts';

export const CampaignsRepo = {
  instance: { ...searches, ...documents, ...publishing, ...media, ...defaultImage, ...reports },
};
