/*
 * Pins how stored invoice data becomes something printable, from settings through party snapshots
 * to the check for official invoices. The shared settings and the stored draft are deliberately
 * incomplete, so that the tests show which fallback fills each gap. Tests vary the draft by
 * spreading it into a new object, which leaves the shared one unchanged for the next test.
 */
import { DEFAULT_INVOICE_SETTINGS, resolveInvoiceSettings } from "@/domain/invoices/settings";
import { validateOfficialInvoice } from "./official-check";
import { buyerSnapshotFromCustomer } from "./party-snapshots";
import { buildInvoiceSnapshot, type StoredInvoice } from "./snapshot";

test("unusable settings take their defaults, the rest is kept", () => {
  expect(DEFAULT_INVOICE_SETTINGS).toMatchObject({
    seller: { name: "", legalType: "INDIVIDUAL" },
    logoAssetId: null,
    bankAccounts: [],
    defaultTemplate: "informal",
    defaultPageSize: "A4",
    defaultShowStamp: false,
    defaultPaymentType: "CASH",
    defaultTaxRatePercent: 10,
    proformaNumberPrefix: "پ‌ف-",
  });
  // Bad values fall back one by one: the lower-case legal type and the blank logo id take their
  // defaults, and the null account is dropped. "constructor" is a name that plain objects inherit,
  // so it must not pass as a known template. A blank prefix is different: it stays empty instead
  // of taking the default.
  expect(
    resolveInvoiceSettings({
      seller: { name: " نارون ", legalType: "company" },
      logoAssetId: "  ",
      bankAccounts: [null, { bankName: " ملت " }, { id: " ", active: false }],
      defaultTemplate: "constructor",
      defaultTaxRatePercent: 100,
      proformaNumberPrefix: "  ",
    }),
  ).toEqual({
    ...DEFAULT_INVOICE_SETTINGS,
    seller: { ...DEFAULT_INVOICE_SETTINGS.seller, name: "نارون" },
    bankAccounts: [
      { ...NO_ACCOUNT, id: "acc-1", bankName: "ملت" },
      { ...NO_ACCOUNT, id: "", active: false },
    ],
    defaultTaxRatePercent: 100,
    proformaNumberPrefix: "",
  });
  // A rate above 100 is not cut down to 100 but replaced by the default of 10, whereas exactly 100
  // is accepted above.
  expect(resolveInvoiceSettings({ defaultTaxRatePercent: 100.5 }).defaultTaxRatePercent).toBe(10);
});

/**
 * Has no id, since each expected account states its own. The test above may use this constant
 * because its callback runs only after the whole module has been evaluated.
 */
const NO_ACCOUNT = {
  bankName: "",
  holderName: "",
  cardNumber: "",
  iban: "",
  accountNumber: "",
  active: true,
  showByDefault: true,
};

const settings = resolveInvoiceSettings({
  seller: { phone: "021" },
  bankAccounts: [{ id: "a", bankName: "ملت" }, { id: "b" }, { id: "c", active: false }],
});

/**
 * The template and page size are unknown on purpose, and the chosen accounts include "c", which
 * the settings mark as inactive.
 */
const stored: StoredInvoice = {
  kind: "INVOICE",
  status: "DRAFT",
  formattedNumber: null,
  issueDate: new Date("2024-03-24T08:30:00Z"),
  dueDate: null,
  paymentType: "CASH",
  template: "fancy",
  pageSize: "A3",
  showStamp: false,
  note: null,
  currencyLabel: "",
  businessName: "پوشاک نارون",
  sellerSnapshot: { name: "نام پیشین", vatId: "77" },
  bankAccountsSnapshot: [{ id: "old" }],
  customer: { firstName: "سارا" },
  bankAccountIds: ["a", "c"],
  items: [],
  subtotal: 0,
  lineDiscountTotal: 0,
  invoiceDiscountAmount: 0,
  taxTotal: 0,
  total: 0,
};

test("a draft follows the settings; an issued invoice keeps its parties", () => {
  // The stored seller and the account "old" are ignored for a draft. Of the chosen accounts "a"
  // and "c" only the active one remains, and "b" is left out because it was not chosen.
  expect(buildInvoiceSnapshot(stored, settings)).toMatchObject({
    issueDate: "2024-03-24T08:30:00.000Z",
    template: "informal",
    pageSize: "A4",
    currencyLabel: "تومان",
    seller: { name: "پوشاک نارون", phone: "021" },
    buyer: { name: "سارا", legalType: null },
    bankAccounts: [{ id: "a", bankName: "ملت" }],
  });
  // Any status but DRAFT freezes the parties. The phone is empty, not "021", which shows that gaps
  // in a stored seller are not filled from the settings.
  expect(buildInvoiceSnapshot({ ...stored, status: "CANCELLED" }, settings)).toMatchObject({
    seller: { name: "نام پیشین", phone: "", legalType: "INDIVIDUAL", vatId: "77" },
    bankAccounts: [{ id: "old", iban: "" }],
  });
  // This is still a draft, whose stored seller would not be used, yet the wrong type throws
  // because stored parties are checked before the status matters.
  expect(() => buildInvoiceSnapshot({ ...stored, sellerSnapshot: { name: 7 } }, settings)).toThrow("name");
});

// The order of preference is legal name, personal name, mobile number, then a general word for
// customer. In the first row a blank legal name is skipped, and the last name alone is enough to
// win over the mobile number.
test.each([
  [{ legalName: " ", firstName: "", lastName: "محمدی", mobile: "0912" }, "محمدی"],
  [{ legalName: " شرکت آفتاب ", firstName: "سارا" }, "شرکت آفتاب"],
  [{ mobile: "0912" }, "0912"],
  [{}, "مشتری"],
])("the buyer %j is named %s", (customer, name) => {
  expect(buyerSnapshotFromCustomer(customer)?.name).toBe(name);
});

test("an official invoice names all that is missing", () => {
  const seller = {
    name: "نارون",
    legalType: "COMPANY" as const,
    economicCode: "4111-2222-3333",
    nationalId: "1",
    registrationNumber: "2",
    phone: "021",
    address: "تهران",
    postalCode: "1",
  };
  const buyer = { ...seller, mobile: null, nationalId: "14001234567" };
  const lines = [{ name: "چای", nationalId: "2710000123456" }];
  const missingOf = (changed: Partial<Parameters<typeof validateOfficialInvoice>[0]>) =>
    validateOfficialInvoice({ seller, buyer, lines, ...changed }).missing.map(({ key }) => key);

  expect(validateOfficialInvoice({ seller, buyer, lines })).toEqual({ ok: true, missing: [] });
  // Without a buyer only the name is reported, not one key for each of the buyer's fields.
  expect(missingOf({ buyer: null })).toEqual(["buyer.name"]);
  // The same 11-digit id that passes for a company is reported once the legal type is null. An
  // address of spaces counts as missing.
  expect(missingOf({ buyer: { ...buyer, legalType: null, address: " " } })).toEqual([
    "buyer.nationalId",
    "buyer.address",
  ]);
  expect(missingOf({ seller: { ...seller, economicCode: "۴۱۱۱۲۲۲۲۳۳۳۳", registrationNumber: "" } })).toEqual([
    "seller.economicCode",
    "seller.registrationNumber",
  ]);
  // The key counts lines from 0 and the label from 1, so the second line is `lines.1` in the key
  // and row ۲ in the label.
  expect(validateOfficialInvoice({ seller, buyer, lines: [...lines, { name: "قند" }] }).missing).toEqual([
    { key: "lines.1.nationalId", label: "شناسه کالا/خدمت ۱۳ رقمی ردیف ۲ (قند)" },
  ]);
});
