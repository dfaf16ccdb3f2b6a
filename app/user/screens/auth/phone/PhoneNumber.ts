import { type CountryCode, parsePhoneNumberFromString } from 'libphonenumber-js/min';
import { makeAutoObservable, observableRef } from 'mobx';
import { getEnglishNumbersFromArabic } from '#core/localization/numbers.ts';
import type { Country } from '#core/models/Country.ts';
import { parseDialCode, saudiArabia } from '#core/widgets/countries/countries.ts';

/** Number of digits after the dial code, for countries in which all numbers have the same length. */
const digitsByDialCode: Record<string, number | undefined> = { '+966': 9, '+20': 10 };

const lengthIn = ({ dialCode = '' }: Country) => digitsByDialCode[dialCode];

/** A phone number that is being typed: the country selected beside the field, and the text in the field. */
export class PhoneNumber {
  country = saudiArabia;
  text = '';

  constructor() {
    makeAutoObservable(this, { country: observableRef }, { autoBind: true });
  }

  setCountry(country: Country): void {
    this.country = country;
    this.text = '';
  }

  /**
   * Also accepts complete numbers, because browsers and users may insert them: "+966 50 000 0001", "00966…", "050…". A
   * number that is too long is invalid. It is not truncated, because the result could be another person's number.
   */
  setText(typed: string): void {
    const number = getEnglishNumbersFromArabic(typed)
      .replace(/[^\d+]/g, '')
      .replace(/^00/, '+')
      .replace(/(?!^)\+/g, '');
    const parsed = parseDialCode(this.hasDialCodeWithoutPlus(number) ? `+${number}` : number, this.country);
    const country = parsed?.country ?? this.country;
    const length = lengthIn(country);
    const rest = parsed?.rest ?? number;
    this.country = country;
    this.text = length ? rest.replace(/^0(?=\d)/, '') : rest;
  }

  /** The number with its dial code, such as "+966500000001". Undefined if the number is invalid. */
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

  /** Whether the number begins with the dial code, but without a plus, such as "966500000001". */
  private hasDialCodeWithoutPlus(number: string): boolean {
    const dialCode = this.country.dialCode?.slice(1) ?? '';
    // Check the length too, because a number without the dial code can begin with the same digits.
    return this.length !== undefined && number.length > this.length && number.startsWith(dialCode);
  }
}
