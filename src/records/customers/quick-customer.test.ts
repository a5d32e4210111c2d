/*
 * Checks how a search text is divided into the fields of a new customer, which input gets an error
 * and which fields are sent.
 */
import { newCustomerOf, quickCustomerErrors, startQuickCustomer } from "./quick-customer";

// "123" is too short for a phone number, which needs four digits. The 1234 after a word is no
// mobile number, so it stays in the name.
test.each([
  ["0912 000 44-55", "mobile", "09120004455"],
  ["+98 (912) 0004455", "mobile", "09120004455"],
  ["۰۰۹۸۹۱۲۰۰۰۴۴۵۵", "mobile", "09120004455"],
  ["021 8855 1234 77", "mobile", "02188551234"],
  ["123", "firstName", "123"],
  [" پلاک 1234 ", "firstName", "پلاک 1234"],
])("the search for %j begins a customer with a %s", (search, field, text) => {
  const others = { firstName: "", lastName: "", mobile: "", email: "" };
  expect(startQuickCustomer(search)).toEqual({ ...others, [field]: text });
});

test("only what was filled in is sent, and a name is needed", () => {
  const customer = { firstName: " سارا ", lastName: " ", mobile: "0912", email: " sara@example" };
  expect(quickCustomerErrors(customer)).toEqual({ email: "ایمیل درست نیست" });
  expect(quickCustomerErrors({ ...customer, firstName: " ", email: "" })).toHaveProperty("firstName");
  expect(newCustomerOf({ ...customer, email: "" })).toEqual({ firstName: "سارا", mobile: "0912" });
});
