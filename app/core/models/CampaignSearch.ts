/** The search screen's ways of searching. */
export const SearchTypePage = ['number', 'custom', 'barcode'] as const;
export type SearchTypePage = (typeof SearchTypePage)[number];

/** One search of the home screens by what is known of an advertisement. */
export type CampaignSearch = {
  /** Begins with "RL00". */
  campaignNumber?: string;
  /** The advertiser's, beginning with "+". */
  phoneNumber?: string;
  /** What a scanned code says: behind its "=" stands the campaign's id. */
  campaignBarcode?: string;
};
