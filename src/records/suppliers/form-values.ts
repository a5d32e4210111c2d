import { convertArabicNumberToEnglish } from "@/domain/text/digits";
import { isEmail } from "@/domain/text/email";
import { plainCode } from "@/domain/text/pasted";
import type { Supplier } from "./supplier";

export type SupplierFormValues = { name: string; mobile: string; email: string; address: string };
export type SupplierFormErrors = Partial<Record<"name" | "mobile" | "email", string>>;

const MOBILE = /^\+?\d{7,15}$/;

export function getSupplierFormValues(supplier?: Supplier): SupplierFormValues {
  return {
    name: supplier?.name ?? "",
    mobile: supplier?.mobile ?? "",
    email: supplier?.email ?? "",
    address: supplier?.address ?? "",
  };
}

/** Returns the values as they are sent to the service. */
export function normalizeSupplierFormValues(values: SupplierFormValues): SupplierFormValues {
  return {
    name: values.name.trim(),
    mobile: plainCode(values.mobile).replace(/[\s()-]/g, ""),
    email: convertArabicNumberToEnglish(values.email).trim().toLowerCase(),
    address: values.address.trim(),
  };
}

/** Expects normalized values. A supplier needs a name, and a mobile number or an email address. */
export function validateSupplierFormValues({ name, mobile, email }: SupplierFormValues): SupplierFormErrors {
  const errors: SupplierFormErrors = {};
  if (!name) errors.name = "نام تامین‌کننده را وارد کنید.";
  if (!mobile && !email) errors.mobile = "شماره موبایل یا ایمیل تامین‌کننده را وارد کنید.";
  else if (mobile && !MOBILE.test(mobile)) {
    errors.mobile = "شماره موبایل را با ارقام کامل و کد کشور در صورت نیاز وارد کنید.";
  }
  if (email && !isEmail(email)) {
    errors.email = "ایمیل را با قالب درست، مانند name@example.com وارد کنید.";
  }
  return errors;
}

/** Returns the data to create a supplier from the form's values, without the empty fields. */
export function newSupplierOf({ name, ...others }: SupplierFormValues) {
  return { name, ...Object.fromEntries(Object.entries(others).filter(([, text]) => text !== "")) };
}
