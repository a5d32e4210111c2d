/*
 * Checks the rules of the editor that need no screen: converting a draft to form values and back,
 * warning about a colleague's change, limiting who may give discounts, and turning typed or spoken
 * lines into invoice lines. Nearly all tests start from one sample draft and vary a field or two.
 * Only the last one signs in to the test service, because it looks up prices.
 */
import { queryClient } from "@/core/query-client";
import type { InvoiceRecord } from "@/domain/invoices/records";
import { fetchPOSProducts } from "@/records/products/sale-catalogue";
import { startService } from "../../../../test/service";
import { lineDescription } from "../line-description";
import { CHANGED_MEANWHILE, DraftChanges } from "./draft-changes";
import { formValuesOf, givesNewDiscount, invoiceInputOf, unchangedInputOf } from "./form-values";
import { blankLine, draftOf, lineErrors, lineOf } from "./line-draft";
import { spokenLines } from "./spoken-lines";

/**
 * On credit, with a due date and with discounts on both the line and the invoice, so that losing
 * any of these in a conversion shows up.
 */
const draft: InvoiceRecord = {
  id: 7,
  kind: "INVOICE",
  status: "DRAFT",
  paymentType: "CREDIT",
  formattedNumber: null,
  issueDate: null,
  dueDate: "2026-12-30T08:30:00.000Z",
  total: 0,
  discountType: "PERCENT",
  discountValue: 5,
  updatedAt: "",
  buyerSnapshot: null,
  customer: { id: 4, firstName: "سارا", lastName: "محمدی", mobile: "09121234567" },
  items: [
    {
      id: 71,
      variantId: 9,
      name: "چای",
      unitLabel: "بسته",
      quantity: 2.5,
      unitPrice: 120,
      discountPercent: 10,
      discountAmount: null,
      taxRatePercent: 9,
      note: "هدیه",
    },
  ],
  shareUrl: null,
  shareToken: null,
};
/**
 * The sample line as the form holds it, including the `key` by which lines are matched later.
 */
const [line] = formValuesOf(draft).lines;

test("a draft that is saved untouched loses nothing", () => {
  // The usual rate of 10 differs from the 9 on the line on purpose: the expected 9 proves that the
  // default fills only missing rates.
  const terms = { paymentType: draft.paymentType, dueDate: draft.dueDate ?? null, usualTaxRate: 10 };
  expect(invoiceInputOf(formValuesOf(draft), terms)).toEqual({
    customerId: 4,
    buyer: { name: "سارا محمدی", mobile: "09121234567" },
    paymentType: "CREDIT",
    dueDate: draft.dueDate,
    discountType: "PERCENT",
    discountValue: 5,
    items: [
      {
        variantId: 9,
        name: "چای",
        unitLabel: "بسته",
        quantity: 2.5,
        unitPrice: 120,
        discountPercent: 10,
        taxRatePercent: 9,
        note: "هدیه",
      },
    ],
  });
  // The terms still carry a due date, but only "CREDIT" keeps it.
  expect(invoiceInputOf(formValuesOf(), { ...terms, paymentType: "CASH" })).toMatchObject({
    customerId: null,
    buyer: null,
    dueDate: null,
  });
});

test("what a colleague changes in a draft is told once and never sent as the user's own", async () => {
  const changes = new DraftChanges(draft);
  // Resolves to true only if `over` returns the very object it was given, not a merged copy.
  const save = (latest: object, discountValue: number) => {
    const typed = { ...unchangedInputOf(draft), discountValue };
    return changes.over(async () => ({ ...draft, ...latest }), typed).then((sent) => sent === typed);
  };
  // The constructor already knows this version. The call also records the typed discount of 7,
  // which is why the next call accepts a draft that contains 7. `savedAt` stays null throughout,
  // so the contents alone decide.
  expect(await save({}, 7)).toBe(true);
  // The draft was saved by the user's own earlier attempt, whose reply was lost.
  expect(await save({ discountValue: 7 }, 8)).toBe(true);

  // A quantity of 50 matches no known version. The first attempt is rejected but records that
  // version, so the same attempt then passes.
  const colleagues = { items: draft.items.map((item) => ({ ...item, quantity: 50 })) };
  await expect(save(colleagues, 8)).rejects.toThrow(CHANGED_MEANWHILE);
  expect(await save(colleagues, 8)).toBe(true);
});

test("who may not discount keeps and drops the discounts of a draft, but gives none", () => {
  const before = formValuesOf(draft);
  const given = (changes: object) => givesNewDiscount({ ...before, ...changes }, before);
  expect(given({})).toBe(false);
  expect(given({ lines: [{ ...line, discountPercent: null }], discount: { type: null, value: 0 } })).toBe(
    false,
  );
  // The number is still 5, but the changed type makes it a new discount.
  expect(given({ discount: { type: "AMOUNT", value: 5 } })).toBe(true);
  expect(given({ lines: [{ ...line, discountPercent: 11 }] })).toBe(true);
  // The copied line has the same 10 percent, but its key has no counterpart in the draft, so the
  // discount counts as new.
  expect(given({ lines: [line, { ...line, key: "new" }] })).toBe(true);
});

test("an edited line keeps its key, tax and note; a new one takes the usual tax", () => {
  const origin = { usualTaxRate: 10, takesDiscount: true };
  // Through the draft and back, the line must come out equal in every field.
  expect(lineOf(draftOf(line), { ...origin, line })).toEqual(line);
  const amountOff = { ...draftOf(line), discountMode: "amount", discountValue: 30 } as const;
  // Without `line` in the origin this is a new line: the tax is the usual 10 and the note is null.
  expect(lineOf(amountOff, origin)).toMatchObject({
    discountPercent: null,
    discountAmount: 30,
    taxRatePercent: 10,
    note: null,
  });
  // An amount of 0 is stored as null, meaning no discount.
  expect(lineOf({ ...amountOff, discountValue: 0 }, { ...origin, line })).toMatchObject({
    discountAmount: null,
  });

  expect(Object.keys(lineErrors({ ...blankLine(null), quantity: 0 }))).toEqual([
    "name",
    "quantity",
    "unitPrice",
  ]);
  // The line is worth 2.5 × 120 = 300, so a discount of 301 is too much while 30 is accepted.
  expect(lineErrors({ ...amountOff, discountValue: 301 })).toHaveProperty("discount");
  expect(lineErrors(amountOff)).toEqual({});
});

test("a line in words", () => {
  const price = (amount: number) => `${amount} ت`;
  // The quantity and the percentage come out in Persian digits, while the amounts keep whatever
  // the given formatter returns.
  expect(lineDescription(line, price)).toBe("۲٫۵ بسته × 120 ت · ۱۰٪−");
  expect(lineDescription({ ...line, unitLabel: null, discountPercent: null, discountAmount: 5 }, price)).toBe(
    "۲٫۵ × 120 ت · 5 ت−",
  );
});

test("goods that were spoken of without a price get the shop's own", async () => {
  // Prices are read through the shared query cache, where a list that is still fresh would be used
  // instead of the prepared empty answer. The direct fetch below does not fill that cache.
  queryClient.clear();
  const app = startService();
  await app.signIn("owner");
  const [{ id, name, finalPrice }] = await fetchPOSProducts();
  // Simulate a large shop: its first list of products is limited and lacks this product, which then has to be
  // searched for by name.
  app.service.next("/v0/pos/products", { change: () => ({ success: true, payload: { products: [] } }) });
  const lines = [
    { name: ` ${name} `, variantId: id },
    { name: "پیک", unitPrice: 50, quantity: 2 },
    { name: " " },
    null,
  ];
  // The name is trimmed, a missing quantity becomes 1, and the entries that are blank or null are
  // dropped.
  expect(await spokenLines({ lines }, 10)).toMatchObject([
    { variantId: id, name, quantity: 1, unitPrice: finalPrice, taxRatePercent: 10 },
    { variantId: null, name: "پیک", quantity: 2, unitPrice: 50 },
  ]);
  // Input of the wrong shape gives no lines instead of an error.
  expect(await spokenLines("no lines", 10)).toEqual([]);
});
