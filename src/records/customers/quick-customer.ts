import { toLatinDigits } from "@/domain/text/digits";
import { isEmail } from "@/domain/text/email";
import { plainMobile, typedMobile } from "@/domain/text/pasted";
import type { NewCustomer } from "./api";

/** The text fields of a customer, in the customer form and in the picker. */
export type QuickCustomer = { firstName: string; lastName: string; mobile: string; email: string };

export const EMPTY_CUSTOMER: QuickCustomer = { firstName: "", lastName: "", mobile: "", email: "" };
/** Matches a text that is only a phone number, or the mobile number after a name. */
const NUMBER_AT_END = /^([\s()+-]*[0-9]){4,}$|[\s:،(-]+(\+?98|0098|0)[\s()-]*9([\s()-]*[0-9]){9}\)?$/;

/** Prefills a new customer from the search text: a name, a phone number, or both, as copied from a message. */
export function startQuickCustomer(searchText: string): QuickCustomer {
  const text = plainMobile(searchText.trim());
  const [number = ""] = NUMBER_AT_END.exec(toLatinDigits(text)) ?? [];
  const firstName = text.slice(0, text.length - number.length);
  return { ...EMPTY_CUSTOMER, firstName, mobile: typedMobile(number) };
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
