/** What the user searches by, in the order of the screen's pages. "custom" is the advertiser's phone number. */
export const SearchTypePage = ['number', 'custom', 'barcode'] as const;
export type SearchTypePage = (typeof SearchTypePage)[number];

/** A search by advertisement number, advertiser's phone number or scanned code. */
export type CampaignSearch = {
  /** Starts with "RL00". */
  campaignNumber?: string;
  /** The advertiser's phone number, starting with "+". */
  phoneNumber?: string;
  /** Content of the scanned code. The advertisement's id follows the "=". */
  campaignBarcode?: string;
};
