import { type CountryCode, parsePhoneNumberFromString } from 'libphonenumber-js/min';
import { makeAutoObservable, observableRef } from 'mobx';
import { getEnglishNumbersFromArabic } from '#core/localization/numbers.ts';
import type { Country } from '#core/models/Country.ts';
import { readDialCode, saudiArabia } from '#core/widgets/countries/countries.ts';

/** How many digits follow the dial code, where all numbers have as many. */
const lengths: Record<string, number | undefined> = { '+966': 9, '+20': 10 };

const lengthIn = ({ dialCode = '' }: Country) => lengths[dialCode];

/** A phone number as somebody types it: the country beside the field, and the rest in it. */
export class PhoneNumber {
  country = saudiArabia;
  text = '';

  constructor() {
    makeAutoObservable(this, { country: observableRef }, { autoBind: true });
  }

  choose(country: Country): void {
    this.country = country;
    this.text = '';
  }

  /**
   * Phones fill in whole numbers, and people paste them: "+966 50 000 0001", "00966…", "050…". What is too long
   * stays, and is no number: cut to the length, it would be somebody else's.
   */
  type(typed: string): void {
    const number = getEnglishNumbersFromArabic(typed)
      .replace(/[^\d+]/g, '')
      .replace(/^00/, '+')
      .replace(/(?!^)\+/g, '');
    const whole = readDialCode(this.exceeds(number) ? `+${number}` : number, this.country);
    const country = whole?.country ?? this.country;
    const length = lengthIn(country);
    const rest = whole?.rest ?? number;
    this.country = country;
    this.text = length ? rest.replace(/^0(?=\d)/, '') : rest;
  }

  /** As the services know it, "+966500000001"; absent while it cannot be a number. */
  get international(): string | undefined {
    const { dialCode, code } = this.country;
    if (this.length)
      return this.text.length === this.length && !this.text.startsWith('+') ? dialCode + this.text : undefined;
    const number = parsePhoneNumberFromString(this.text, code as CountryCode);
    return number?.isValid() ? number.number : undefined;
  }

  private get length(): number | undefined {
    return lengthIn(this.country);
  }

  /** Too long for its country, because it begins with the dial code without a plus. */
  private exceeds(number: string): boolean {
    const dialCode = this.country.dialCode?.slice(1) ?? '';
    return this.length !== undefined && number.length > this.length && number.startsWith(dialCode);
  }
}
