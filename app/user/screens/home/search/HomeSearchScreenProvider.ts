import { makeAutoObservable } from 'mobx';
import { internationalPhone } from '#core/localization/phoneNumbers.ts';
import { type CampaignSearch, SearchTypePage } from '#core/models/CampaignSearch.ts';
import { toCampaignNumber } from '#core/repositories/campaigns/toCampaignNumber.ts';

export const minPhoneLength = 8;

/** State of the search by advertisement number, phone number or QR code. Only the input on the visible page is used. */
export class HomeSearchScreenProvider {
  searchType: SearchTypePage = 'number';
  /** Text that was typed or scanned on each page. */
  inputs: Record<SearchTypePage, string> = { number: '', custom: '', barcode: '' };
  readonly #close: (search: CampaignSearch) => void;

  constructor(close: (search: CampaignSearch) => void) {
    this.#close = close;
    makeAutoObservable(this, {}, { autoBind: true });
  }

  setSearchType(searchType: SearchTypePage): void {
    this.searchType = searchType;
  }

  onPageChanged(page: number): void {
    this.searchType = SearchTypePage[page] ?? 'number';
  }

  setInput(text: string): void {
    this.inputs[this.searchType] = text;
  }

  get isApplySearchEnabled(): boolean {
    const text = this.inputs[this.searchType];
    return text.trim() !== '' && (this.searchType !== 'custom' || text.length >= minPhoneLength);
  }

  applySearch(): void {
    if (!this.isApplySearchEnabled) return;
    const text = this.inputs[this.searchType].trim();
    if (this.searchType === 'number') this.#close({ campaignNumber: toCampaignNumber(text) });
    else if (this.searchType === 'custom') this.#close({ phoneNumber: internationalPhone(text) ?? text });
    else this.#close({ campaignBarcode: text });
  }
}
