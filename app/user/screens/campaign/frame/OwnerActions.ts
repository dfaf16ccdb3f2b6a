/** What people do with a campaign of their own, by the parts of the page that offer it. One that is absent is not offered. */
export type OwnerActions = Partial<
  Record<'complete' | 'edit' | 'delete' | 'verify' | 'feature' | 'market' | 'renew', () => unknown>
>;
