/*
 * Checks the rendered invoice as text, without a browser. Each test starts from one small valid
 * invoice, overrides a few fields through `render`, and searches the returned HTML. Where the
 * markup between values does not matter, `read` reduces the body to its visible words, so
 * neighbouring table cells can be matched as one run of text. The cases cover escaping, the choice
 * of template and page size, the invoice's number and state, the download bar, optional parts and
 * the closing sums.
 */
import { resolveInvoiceSettings } from "@/domain/invoices/settings";
import type { InvoiceSnapshot } from "../snapshot";
import { buildInvoiceHtml, type InvoiceHtmlOptions } from "./invoice-html";

/**
 * The figures agree with each other: 2 × 100 gives 200, 10 percent tax adds 20, and the line comes
 * to 220. The invoice's totals repeat them, as it has a single line.
 */
const amounts = {
  lineBase: 200,
  lineDiscount: 0,
  invoiceDiscountShare: 0,
  taxableBase: 200,
  taxAmount: 20,
  lineTotal: 220,
};

const invoice: InvoiceSnapshot = {
  kind: "INVOICE",
  status: "ISSUED",
  formattedNumber: "ن-125",
  issueDate: "2024-03-24T08:30:00Z",
  dueDate: null,
  paymentType: "CASH",
  template: "informal",
  pageSize: "A4",
  showStamp: true,
  note: "سطر یک\nسطر دو",
  currencyLabel: "تومان",
  seller: resolveInvoiceSettings({ seller: { name: "نارون" } }).seller,
  buyer: null,
  bankAccounts: [],
  lines: [
    {
      ...amounts,
      name: "چای",
      unitLabel: null,
      quantity: 2,
      unitPrice: 100,
      discountPercent: null,
      discountAmount: null,
      taxRatePercent: 10,
      nationalId: null,
      note: null,
    },
  ],
  totals: { subtotal: 200, lineDiscountTotal: 0, invoiceDiscountAmount: 0, taxTotal: 20, total: 220 },
};

/**
 * The merge is shallow: a nested object such as `totals` is replaced whole, so a test that changes
 * one total must spread the others in again.
 */
const render = (changes: Partial<InvoiceSnapshot> = {}, options: Partial<InvoiceHtmlOptions> = {}) =>
  buildInvoiceHtml({ ...invoice, ...changes }, { fontCss: "", fontFamily: "Vazirmatn", ...options });

/** Returns the visible text of the page. */
const read = (html: string) =>
  html
    .replace(/^[\s\S]*<body>/, "")
    .replace(/<[^>]*>/g, " ")
    .replace(/\s+/g, " ");

test.each(["informal", "official", "thermal"] as const)(
  "the %s template lets no text act as markup",
  (template) => {
    // Combines a tag, both kinds of quote and an ampersand, so it would show up unescaped in
    // element text as well as in attribute values.
    const evil = `<img src=x onerror=alert(1)>"'&`;
    // Serves as both seller and buyer, hence both `phone` and `mobile`.
    const party = {
      name: evil,
      phone: evil,
      address: evil,
      nationalId: evil,
      mobile: evil,
      postalCode: evil,
    };
    const account = {
      id: "a",
      bankName: evil,
      holderName: evil,
      cardNumber: evil,
      iban: evil,
      accountNumber: evil,
    };
    // Fills the text fields, image sources and download address at once. Public mode is needed for
    // the address to be rendered, and the adjustment has a nonzero amount because zero ones are
    // left out.
    const html = render(
      {
        template,
        formattedNumber: evil,
        note: evil,
        currencyLabel: evil,
        seller: { ...invoice.seller, ...party },
        buyer: { legalType: null, economicCode: evil, registrationNumber: evil, ...party },
        bankAccounts: [account],
        lines: [{ ...invoice.lines[0], name: evil, unitLabel: evil, nationalId: evil, note: evil }],
        adjustments: [{ name: evil, direction: "ADDITION", amount: 1 }],
        priceRates: [{ unitLabel: evil, value: 1, at: null }],
      },
      { assets: { logoSrc: evil, stampSrc: evil }, mode: "public", publicPdfUrl: evil },
    );
    // Looks for the start of the injected tag rather than any `<img`, since the logo and stamp may
    // add image tags of their own.
    expect(html).not.toContain("<img src=x");
    expect(html).not.toContain(`"'&`);
    // Digits must become Persian before escaping, or the entity &#39; would be broken.
    expect(html).toContain("&quot;&#39;&amp;");
    expect(html).not.toContain("&#۳۹;");
  },
);

// Each row gives a name, invoice changes, render options, and the expected paper and font size.
// Options win over the invoice, but a size the template does not support gives way to that
// template's first one. The name "toString" exists on every plain object, so it shows that
// templates are not found by a bare property lookup.
test.each([
  [
    "a sheet asked to print on a roll",
    { pageSize: "THERMAL_80" },
    { template: "official" },
    "210mm 297mm",
    "12px",
  ],
  ["a receipt asked to print on a sheet", { template: "thermal" }, {}, "80mm auto", "11px"],
  ["the narrow roll", { template: "thermal", pageSize: "THERMAL_58" }, {}, "58mm auto", "10px"],
  ["an unknown template", { template: "toString" }, { pageSize: "A5" }, "148mm 210mm", "11px"],
])("%s", (_, changes, options, size, fontSize) => {
  const html = render(changes as Partial<InvoiceSnapshot>, options as Partial<InvoiceHtmlOptions>);
  expect(html).toContain(`@page { size: ${size};`);
  expect(html).toContain(`font-size: ${fontSize}`);
});

test("number, revision and state of an invoice", () => {
  const revised = render({ revisionNo: 2, status: "CANCELLED" });
  // The title keeps the number's digits as stored, while the page body shows them in Persian.
  expect(revised).toContain("<title>فاکتور ن-125 (اصلاحیهٔ ۲)</title>");
  expect(read(revised)).toContain("ن-۱۲۵ اصلاحیهٔ ۲");
  expect(read(revised)).toContain("باطل شده");

  // Replacement takes precedence over cancellation, and the revision is no longer shown.
  const replaced = read(render({ revisionNo: 2, status: "CANCELLED", replaced: true }));
  expect(replaced).toContain("جایگزین‌شده");
  expect(replaced).not.toMatch(/باطل شده|اصلاحیهٔ/);

  const draft = render({ formattedNumber: null, status: "DRAFT" });
  expect(draft).toContain("<title>فاکتور</title>");
  expect(read(draft)).toContain("شماره پیش‌نویس");
});

test("only the public page has a bar to download, and only with an address", () => {
  const publicPdfUrl = "https://example.ir/1.pdf";
  expect(render({}, { mode: "public", publicPdfUrl })).toContain(`href="${publicPdfUrl}"`);
  // Searches for the link's text because the public page's CSS mentions the `.download` class even
  // when there is no bar.
  expect(render({}, { mode: "public" })).not.toContain("دانلود PDF");
  expect(render({}, { publicPdfUrl })).not.toMatch(/دانلود PDF|viewport/);
});

test("what an invoice does not have takes no room", () => {
  const plain = read(render());
  expect(plain).toContain("خریدار: مشتری متفرقه");
  expect(plain).toContain("سطر یک سطر دو");
  expect(plain).not.toMatch(/تخفیف|مانده|بیعانه/);
  // The app's logo in the footer is an inline SVG, so it does not count as an image here.
  expect(render()).not.toContain("<img");

  // Only the share of the invoice discount is set, which must be enough to bring up the column: 15
  // in the first row and a dash in the second.
  const discounted = { ...invoice.lines[0], invoiceDiscountShare: 15 };
  expect(read(render({ lines: [discounted, ...invoice.lines] }))).toMatch(/تخفیف جمع .* ۱۵ .* — /);
});

test("the official table closes with sums before and after adjustments", () => {
  // The total follows from the adjustments: 220 + 100 − 30 = 290. Of that, 90 is paid and 200
  // remains.
  const page = read(
    render({
      template: "official",
      adjustments: [
        { name: "پیک", direction: "ADDITION", amount: 100 },
        { name: "هدیه", direction: "DEDUCTION", amount: 30 },
        { name: "هیچ", direction: "ADDITION", amount: 0 },
      ],
      totals: { ...invoice.totals, total: 290 },
      settlement: { paid: 90, remaining: 200, dueDate: "2024-03-24T08:30:00Z" },
    }),
  );
  // Matching one unbroken run also proves that the zero adjustment has no row between the others.
  // The 220 is the total with the net adjustment of 70 taken out again.
  expect(page).toContain("جمع کل ۲۰۰ — ۲۰۰ ۲۰ ۲۲۰ پیک ۱۰۰ هدیه −۳۰ مبلغ قابل پرداخت ۲۹۰");
  expect(page).toContain("پرداخت‌شده (بیعانه) ۹۰ مانده — موعد تسویه: ۱۴۰۳/۰۱/۰۵ ۲۰۰");
});
