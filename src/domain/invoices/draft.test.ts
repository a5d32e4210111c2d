/*
 * Checks what an edited invoice line sends, which buyer name and mobile win, and how due dates are
 * computed.
 */
import { buyerDisplayName, buyerMobile } from "./buyer";
import { toDraftLines, toItemInput } from "./draft-lines";
import { dueDateFromDays } from "./due-date";
import type { InvoiceCustomer } from "./records";

const line = {
  key: "line-1",
  variantId: null,
  name: "  چای شهرزاد ",
  unitLabel: "",
  quantity: 1.5,
  unitPrice: 0,
  discountPercent: 0,
  discountAmount: 0,
  taxRatePercent: 0,
  note: null,
};

test("a line sends what has a value and leaves out the rest", () => {
  expect(toItemInput(line)).toEqual({
    name: "چای شهرزاد",
    quantity: 1.5,
    unitPrice: 0,
    taxRatePercent: 0,
  });
  // Passes a saved item through the draft and back, to show that the optional fields survive once
  // they have values.
  const full = { ...line, variantId: 7, unitLabel: "کیلو گرم", discountPercent: 5, note: "تازه" };
  const { key, ...edited } = toDraftLines({ items: [{ ...full, id: 12 }] })[0];
  expect(key).toBe("item-12");
  expect(toItemInput({ key, ...edited })).toMatchObject({
    variantId: 7,
    unitLabel: "کیلو گرم",
    discountPercent: 5,
    note: "تازه",
  });
});

/**
 * The blank legal name must be skipped, so that the last name is used.
 */
const sara: InvoiceCustomer = { firstName: null, lastName: "احمدی", legalName: " ", mobile: " 09121110000 " };

// Name and mobile fall back separately: in the second row the name comes from the customer and the
// mobile from the invoice.
test.each([
  [{ name: " سارا ", mobile: "0912" }, sara, "سارا", "0912"],
  [{ name: "  ", mobile: "0912" }, { ...sara, mobile: "" }, "احمدی", "0912"],
  [null, { ...sara, legalName: "شرکت نارون" }, "شرکت نارون", "09121110000"],
  [{ name: "" }, null, null, null],
])("buyer %j with customer %j", (buyerSnapshot, customer, name, mobile) => {
  expect([buyerDisplayName({ buyerSnapshot, customer }), buyerMobile({ buyerSnapshot, customer })]).toEqual([
    name,
    mobile,
  ]);
});

test("a due date is noon of its day, also over the end of a month", () => {
  // Ten minutes before midnight, so a result based on the current time could slip into another
  // day.
  jest.useFakeTimers({ now: new Date(2024, 0, 31, 23, 50) });
  expect(dueDateFromDays(null)).toBeNull();
  expect(dueDateFromDays(0)).toBe(new Date(2024, 0, 31, 12).toISOString());
  // 2024 is a leap year: 29 days reach the end of February, and the thirtieth is 1 March.
  expect(dueDateFromDays(30)).toBe(new Date(2024, 2, 1, 12).toISOString());
  jest.useRealTimers();
});
