import { convertArabicNumberToEnglish } from "@/domain/text/digits";
import { isEmail } from "@/domain/text/email";
import type { NewCustomer } from "./api";

/** What is typed of a customer, in the form and in the picker. */
export type QuickCustomer = { firstName: string; lastName: string; mobile: string; email: string };

export const EMPTY_CUSTOMER: QuickCustomer = { firstName: "", lastName: "", mobile: "", email: "" };
const MAX_MOBILE_LENGTH = 11;
const WITH_COUNTRY_CODE = /^(00)?98(9[0-9]{9})$/;

/** What the mobile field holds after any change: digits alone, the country code written as a zero. */
export function typedMobile(text: string): string {
  const digits = convertArabicNumberToEnglish(text).replace(/[^0-9]/g, "");
  return digits.replace(WITH_COUNTRY_CODE, "0$2").slice(0, MAX_MOBILE_LENGTH);
}

/** "+98 912 …", as messengers write it, in the form in which mobiles are kept; any other text as it is. */
export function withoutCountryCode(text: string): string {
  const number = convertArabicNumberToEnglish(text).replace(/[^\p{L}0-9]/gu, "");
  return WITH_COUNTRY_CODE.test(number) ? typedMobile(number) : text;
}

/** Begins with the text that found nobody: a phone number or a name. */
export function startQuickCustomer(searchText: string): QuickCustomer {
  const text = searchText.trim();
  const number = convertArabicNumberToEnglish(text).replace(/[\s()+-]/g, "");
  return /^[0-9]{4,}$/.test(number)
    ? { ...EMPTY_CUSTOMER, mobile: typedMobile(number) }
    : { ...EMPTY_CUSTOMER, firstName: text };
}

export function quickCustomerErrors({
  firstName,
  email,
}: QuickCustomer): Partial<Record<keyof QuickCustomer, string>> {
  return {
    ...(!firstName.trim() && { firstName: "نام مشتری را وارد کنید" }),
    ...(email.trim() && !isEmail(email.trim()) && { email: "ایمیل درست نیست" }),
  };
}

export function newCustomerOf({ firstName, ...others }: QuickCustomer): NewCustomer {
  const given = Object.entries(others)
    .map(([field, text]) => [field, text.trim()])
    .filter(([, text]) => text !== "");
  return { firstName: firstName.trim(), ...Object.fromEntries(given) };
}
