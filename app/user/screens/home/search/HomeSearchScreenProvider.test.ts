import { expect, test, vi } from 'vitest';
import type { SearchTypePage } from '#core/models/CampaignSearch.ts';
import { HomeSearchScreenProvider } from './HomeSearchScreenProvider.ts';

const code = 'http://vorlen.test/?campaignId=listing701';

test.each<[SearchTypePage, typed: string, search: object | undefined]>([
  ['number', '12345', { campaignNumber: 'RL0012345' }],
  ['number', ' rl0012345 ', { campaignNumber: 'RL0012345' }],
  ['number', '  ', undefined],
  ['custom', '0551234567', { phoneNumber: '+966551234567' }],
  ['custom', '966551234567', { phoneNumber: '+966551234567' }],
  ['custom', '0096596612345', { phoneNumber: '+96596612345' }],
  ['custom', '0551234', undefined],
  ['custom', '        ', undefined],
  ['barcode', code, { campaignBarcode: code }],
])('the page "%s" with the input "%s" returns the search %o', (searchType, typed, search) => {
  const close = vi.fn();
  const provider = new HomeSearchScreenProvider(close);
  // Input on the other pages must be ignored.
  for (const other of ['number', 'custom', 'barcode'] as const) {
    provider.setSearchType(other);
    provider.setInput('99999999');
  }
  provider.setSearchType(searchType);
  provider.setInput(typed);
  expect(provider.isApplySearchEnabled).toBe(search !== undefined);
  provider.applySearch();
  expect(close.mock.calls).toEqual(search ? [[search]] : []);
});
