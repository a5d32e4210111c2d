/*
 * Keeps a shop's invoices in memory and serves their whole life cycle over HTTP, from draft
 * through issue to cancellation. Handlers look up a stored invoice, which also checks that its
 * status allows the action, change it in place and answer with a computed view of it. Totals and
 * customer data exist only in that view and are worked out again for each response. The list stays
 * newest first, and a number is given only on issue. Invoices made from an order or a pro-forma
 * remember their source, which prevents unwanted second copies.
 */
import { randomUUID } from "node:crypto";
import { formatInvoiceNumber } from "@/domain/invoices/format";
import type {
  InvoiceBuyer,
  InvoiceItem,
  InvoiceKind,
  InvoicePaymentType,
  InvoiceRecord,
  InvoiceStatus,
} from "@/domain/invoices/records";
import { resolveInvoiceSettings } from "@/domain/invoices/settings";
import { computeInvoiceTotals } from "@/domain/invoices/totals";
import { catalogOf, nextId } from "./catalog/records";
import { type Ctx, can, type Feature } from "./context";
import { drawInvoice, printInvoice } from "./invoice-files";
import { businessCurrencyOf } from "./money";
import { owedOf } from "./orders/create";
import { ordersOf } from "./orders/records";
import { type Body, bodyOf, invalid, ok, Refusal, textOf } from "./reply";
import { type Customer, customersOf } from "./sample/customers";
import { type Place, records } from "./shop";

/** An invoice as stored. `show` adds the totals and the customer's data for each response. */
export type StoredInvoice = Pick<
  InvoiceRecord,
  "id" | "kind" | "status" | "paymentType" | "formattedNumber" | "shareToken" | "items" | "updatedAt"
> & {
  customerId: number | null;
  buyerSnapshot: InvoiceBuyer | null;
  /**
   * Set on creation and replaced by the time of issue.
   */
  issueDate: string | null;
  dueDate: string | null;
  discountType: "PERCENT" | "AMOUNT" | null;
  discountValue: number;
  note: string | null;
  createdAt: string;
  issuedAt: string | null;
  cancelledAt: string | null;
  /** The order or pro-forma invoice from which this invoice was created: `order-12` or `invoice-7`. */
  madeOf?: string;
};

const DAY = 86_400_000;
const PAGE = 50;
/**
 * The share token is appended to this address after a slash.
 */
const LINK = "https://parmel.shop/f";

/**
 * What a sample invoice differs in. An omitted kind means INVOICE, an omitted payment type means
 * CASH, and the discount is a percentage.
 */
interface Scene {
  status: InvoiceStatus;
  daysAgo: number;
  kind?: InvoiceKind;
  paymentType?: InvoicePaymentType;
  customerId?: number;
  buyer?: InvoiceBuyer;
  discount?: number;
}

/** Sample invoices in every status, newest first. */
const SCENES: Scene[] = [
  { status: "DRAFT", daysAgo: 0, customerId: 1 },
  { status: "ISSUED", daysAgo: 0, customerId: 4, discount: 5 },
  { status: "ISSUED", daysAgo: 1, kind: "PROFORMA", customerId: 19 },
  { status: "ISSUED", daysAgo: 2, paymentType: "CREDIT", customerId: 13 },
  {
    status: "DRAFT",
    daysAgo: 3,
    kind: "PROFORMA",
    buyer: { name: "فروشگاه لوازم خانگی برادران محمدی‌نژاد", mobile: "" },
  },
  { status: "CANCELLED", daysAgo: 5, customerId: 7 },
  { status: "ISSUED", daysAgo: 9 },
  { status: "ISSUED", daysAgo: 14, customerId: 2 },
];

/**
 * Holds only the settings that differ per shop. Readers that need the others, such as the
 * pro-forma prefix, go through `resolveInvoiceSettings`.
 */
const settingsOf = records("invoice-settings", ({ business }) => ({
  seller: { name: business.name },
  invoiceNumberPrefix: "INV-",
  // Zero, because the shop's prices already include tax.
  defaultTaxRatePercent: 0,
}));

/**
 * Builds the starting list from the scenes. A shop marked as empty starts without invoices.
 */
export const invoicesOf = records("invoices", (place): StoredInvoice[] => {
  if (place.business.filled === "empty") return [];
  return SCENES.map((scene, index) => {
    // Ids count down from 8 to 1, so the newest invoice comes first and has the highest id.
    const id = SCENES.length - index;
    // The extra hour per position keeps invoices of the same day in order: the second scene is an
    // hour older than the first, though both are zero days ago.
    const at = new Date(Date.now() - scene.daysAgo * DAY - index * 3_600_000).toISOString();
    // Drafts get neither a number nor an issue time. The others are numbered 1200 plus their id,
    // so the invoice with id 7 gets 1207.
    const isDraft = scene.status === "DRAFT";
    return {
      ...blank(id, at),
      kind: scene.kind ?? "INVOICE",
      status: scene.status,
      paymentType: scene.paymentType ?? "CASH",
      formattedNumber: isDraft ? null : numberOf(place, scene.kind ?? "INVOICE", 1200 + id),
      customerId: scene.customerId ?? null,
      buyerSnapshot: scene.buyer ?? null,
      discountType: scene.discount ? "PERCENT" : null,
      discountValue: scene.discount ?? 0,
      dueDate: scene.paymentType === "CREDIT" ? new Date(Date.now() + 7 * DAY).toISOString() : null,
      issuedAt: isDraft ? null : at,
      cancelledAt: scene.status === "CANCELLED" ? at : null,
      items: [0, 1, 2].slice(0, 1 + (index % 3)).map((line) => sampleItem(place, id, line)),
    };
  });
});

/**
 * Gives every required field a starting value, so callers spread their own fields over it and
 * cannot leave one undefined by omission. The result is an unnumbered cash draft without items.
 */
function blank(id: number, at: string): StoredInvoice {
  return {
    id,
    kind: "INVOICE",
    status: "DRAFT",
    paymentType: "CASH",
    formattedNumber: null,
    shareToken: null,
    customerId: null,
    buyerSnapshot: null,
    issueDate: at,
    dueDate: null,
    discountType: null,
    discountValue: 0,
    note: null,
    createdAt: at,
    updatedAt: at,
    issuedAt: null,
    cancelledAt: null,
    items: [],
  };
}

function sampleItem(place: Place, invoiceId: number, line: number): InvoiceItem {
  const { products } = catalogOf(place);
  const currency = businessCurrencyOf(place);
  // Keeps products whose first variant has its first price in the shop's currency, which is the
  // price read below. At least one must remain, because the remainder of a division by zero gives
  // no valid index.
  const sellable = products.filter(({ variants }) => variants[0].prices[0]?.currencyId === currency.id);
  const { name, variants } = sellable[(invoiceId * 7 + line * 11) % sellable.length];
  return {
    id: invoiceId * 100 + line,
    variantId: variants[0].id,
    name,
    unitLabel: "عدد",
    quantity: 1 + ((invoiceId + line) % 3),
    unitPrice: variants[0].prices[0].price,
    discountPercent: line === 1 ? 10 : null,
    discountAmount: null,
    taxRatePercent: 0,
    note: null,
  };
}

/**
 * Both kinds differ only in their prefix. The running number is chosen by the caller.
 */
function numberOf(place: Place, kind: InvoiceKind, number: number) {
  const settings = resolveInvoiceSettings(settingsOf(place));
  const prefix = kind === "PROFORMA" ? settings.proformaNumberPrefix : settings.invoiceNumberPrefix;
  return formatInvoiceNumber(prefix, number);
}

type ShownInvoice = ReturnType<typeof show>;

/**
 * Builds the response view without changing the stored invoice. The computed lines are matched to
 * the items by position, so both must keep the same order.
 */
function show(place: Place, invoice: StoredInvoice) {
  const { lines, ...totals } = computeInvoiceTotals(invoice.items, {
    type: invoice.discountType,
    value: invoice.discountValue,
  });
  // The customer is looked up for each view, so the response shows current data instead of a copy
  // from the time of issue. Without a match the field is null.
  const customer = customersOf(place).find(({ id }) => id === invoice.customerId);
  // `satisfies` checks the shape but keeps the inferred type, from which `ShownInvoice` is
  // derived. The share URL stays null while there is no token.
  return {
    ...invoice,
    ...totals,
    customer: customer ? customerFields(customer) : null,
    items: invoice.items.map((item, index) => ({ ...item, ...lines[index] })),
    shareUrl: invoice.shareToken && `${LINK}/${invoice.shareToken}`,
  } satisfies InvoiceRecord;
}

const customerFields = ({ id, firstName, lastName, mobile }: Customer) => ({
  id,
  legalName: null,
  firstName,
  lastName,
  mobile: mobile || null,
});

/**
 * Returns the stored invoice named in the path, not a copy, so callers can change it directly. It
 * throws when the invoice is missing or its status is not among those listed. With no status
 * listed, any status passes.
 */
function find(c: Ctx, ...allowed: InvoiceStatus[]): StoredInvoice {
  const invoice = invoicesOf(c.var).find(({ id }) => id === Number(c.req.param("id")));
  if (!invoice) throw new Refusal("NOT_FOUND", "فاکتور یافت نشد", 404);
  if (allowed.length > 0 && !allowed.includes(invoice.status))
    throw new Refusal("INVOICE_STATUS", "وضعیت فاکتور این کار را اجازه نمی‌دهد", 409);
  return invoice;
}

/**
 * Changes the stored object itself and returns it. The update time is applied last, so it wins
 * over one in the changes.
 */
const touch = (invoice: StoredInvoice, changes: Partial<StoredInvoice>) =>
  Object.assign(invoice, changes, { updatedAt: new Date().toISOString() });

/**
 * Puts the invoice at the front to keep the list newest first. The given fields win over the blank
 * ones.
 */
function add(place: Place, fields: Partial<StoredInvoice>): StoredInvoice {
  const invoices = invoicesOf(place);
  const invoice = { ...blank(nextId(invoices), new Date().toISOString()), ...fields };
  invoices.unshift(invoice);
  return invoice;
}

/**
 * Turns a draft into an issued invoice. Callers check the status beforehand, since nothing here
 * stops an issued invoice from getting a second number.
 */
function issue(place: Place, invoice: StoredInvoice) {
  const at = new Date().toISOString();
  // Reads the digits at the end of each number, and invoices without one count as 0. Both kinds
  // share one sequence: if the highest so far is 1207, the next is 1208 whatever its prefix.
  // Cancelled invoices stay in the list, so their numbers are not given out again.
  const taken = invoicesOf(place).map((one) => Number(one.formattedNumber?.match(/[0-9]+$/)?.[0] ?? 0));
  const formattedNumber = numberOf(place, invoice.kind, Math.max(1200, ...taken) + 1);
  return touch(invoice, { status: "ISSUED", formattedNumber, issueDate: at, issuedAt: at });
}

/**
 * Does not convert: the text "5" gives null, not 5.
 */
const numberOrNull = (value: unknown) => (typeof value === "number" ? value : null);

/** Reads the invoice fields from a request body. Leaves out missing fields, so that an update does not change them. */
function fieldsOf(body: Body): Partial<StoredInvoice> {
  const fields: Partial<StoredInvoice> = {};
  if (Array.isArray(body.items)) {
    // A sent item list replaces the old one as a whole. The position is added to the clock time so
    // that items of one request get different ids. Unusable quantities and prices become 0, while
    // a missing discount stays null.
    fields.items = (body.items as Body[]).map((item, index) => ({
      id: Date.now() + index,
      variantId: numberOrNull(item.variantId),
      name: textOf(item.name),
      unitLabel: textOf(item.unitLabel) || null,
      quantity: Number(item.quantity) || 0,
      unitPrice: Number(item.unitPrice) || 0,
      discountPercent: numberOrNull(item.discountPercent),
      discountAmount: numberOrNull(item.discountAmount),
      taxRatePercent: Number(item.taxRatePercent) || 0,
      note: textOf(item.note) || null,
    }));
  }
  // An unknown kind or payment type is ignored, which leaves the stored value or the blank default
  // in place.
  if (body.kind === "INVOICE" || body.kind === "PROFORMA") fields.kind = body.kind;
  if (body.paymentType === "CASH" || body.paymentType === "CREDIT") fields.paymentType = body.paymentType;
  // The test is for the key, not the value, so sending null clears the field while leaving it out
  // keeps it.
  if ("customerId" in body) fields.customerId = numberOrNull(body.customerId);
  if ("buyer" in body) fields.buyerSnapshot = (body.buyer as InvoiceBuyer | null) ?? null;
  if ("dueDate" in body) fields.dueDate = textOf(body.dueDate) || null;
  if ("note" in body) fields.note = textOf(body.note) || null;
  // The discount type and value change together. A value sent without a type is ignored, and an
  // unknown type removes the discount type.
  if ("discountType" in body) {
    fields.discountType =
      body.discountType === "PERCENT" || body.discountType === "AMOUNT" ? body.discountType : null;
    fields.discountValue = Number(body.discountValue) || 0;
  }
  return fields;
}

/**
 * A missing parameter gives an empty list, which `fits` takes as no restriction.
 */
const listOf = (text: string | undefined) => text?.split(",") ?? [];
const fits = (wanted: string[], value: string) => wanted.length === 0 || wanted.includes(value);

/**
 * Searches the number, the buyer's name and the customer's data as one text joined by spaces, so a
 * first and last name typed together also match. Empty fields are dropped first. An empty search
 * matches every invoice.
 */
function matches(invoice: ShownInvoice, search: string) {
  const { customer, buyerSnapshot, formattedNumber } = invoice;
  const texts = [
    formattedNumber,
    buyerSnapshot?.name,
    customer?.firstName,
    customer?.lastName,
    customer?.mobile,
  ];
  return texts.filter(Boolean).join(" ").includes(search);
}

export const invoices: Feature = (app) => {
  app.get("/v0/settings/invoice", (c) => ok(c, settingsOf(c.var)));

  app.get("/v0/invoices", can("orders.view"), (c) => {
    const { kind, status, paymentType, customerId, search = "", limit, offset } = c.req.query();
    // The cheap filters run on the stored invoices first. The search comes after `show`, because
    // the customer's name and mobile exist only in the view.
    const found = invoicesOf(c.var)
      .filter((one) => fits(listOf(kind), one.kind) && fits(listOf(status), one.status))
      .filter((one) => fits(listOf(paymentType), one.paymentType))
      .filter((one) => !customerId || one.customerId === Number(customerId))
      .map((one) => show(c.var, one))
      .filter((one) => matches(one, search));
    const [start, size] = [Number(offset) || 0, Number(limit) || PAGE];
    const items = found.slice(start, start + size);
    // With 120 matches, an offset of 50 and a size of 50 there is more, as 100 is below 120. With
    // an offset of 100 there is not.
    const hasMore = start + size < found.length;
    return ok(c, { items, total: found.length, limit: size, offset: start, hasMore });
  });

  app.post("/v0/invoices/ai-lines", can("orders.create"), async (c) => {
    const form = await c.req.parseBody();
    if (!(form.voiceFile instanceof File)) return invalid(c, "فایل صوتی فرستاده نشد");
    // The recording's content is not read: the reply is built from a fixed sample product. The
    // lines are only returned, and no invoice is stored.
    const { name, unitPrice, variantId } = sampleItem(c.var, 1, 0);
    const lines = [{ name, variantId, unitPrice, quantity: 2, unitLabel: "عدد" }];
    return ok(c, { lines }, "ردیف‌ها از صدا استخراج شد");
  });

  app.post("/v0/invoices/from-order/:orderId", can("orders.create"), (c) => {
    const order = ordersOf(c.var).find(({ id }) => id === Number(c.req.param("orderId")));
    if (!order) throw new Refusal("NOT_FOUND", "سفارش پیدا نشد", 404);
    const madeOf = `order-${order.id}`;
    // Repeating the request while the draft is open returns that same draft with status 200. Once
    // it is issued or cancelled, a new request creates another invoice with 201.
    const begun = invoicesOf(c.var).find((one) => one.madeOf === madeOf && one.status === "DRAFT");
    if (begun) return ok(c, show(c.var, begun));
    const { products } = catalogOf(c.var);
    // Items without a variant, or whose variant is no longer in the catalogue, get a general name.
    const nameOf = (variantId: number | null) =>
      products.find(({ variants }) => variants.some((one) => one.id === variantId))?.name ?? "کالا";
    const line = (item: Pick<InvoiceItem, "id" | "variantId" | "name" | "quantity" | "unitPrice">) => ({
      ...item,
      unitLabel: "عدد",
      discountPercent: null,
      discountAmount: null,
      // Zero, because an order's prices already include tax.
      taxRatePercent: 0,
      note: null,
    });
    // Shipping and added charges become invoice lines of quantity 1, since the invoice has no
    // field for them. Charges of zero are left out. Adjustments in the other direction are not
    // lines and show up in the discount below.
    const charges = [
      { name: "هزینه ارسال", amount: order.shippingCost, direction: "ADDITION" },
      ...order.adjustments,
    ]
      .filter(({ amount, direction }) => amount > 0 && direction === "ADDITION")
      .map(({ name, amount }, index) =>
        line({ id: index + 1, variantId: null, name, quantity: 1, unitPrice: amount }),
      );
    const items = [
      ...order.items.map(({ id, variantId, quantity, unitPrice }) =>
        line({ id, variantId, name: nameOf(variantId), quantity, unitPrice }),
      ),
      ...charges,
    ];
    // The discount is what separates the lines from the order's total. Lines worth 500 plus 50 for
    // shipping and an order total of 520 give a discount of 30. When nothing is left over, no
    // discount type is set.
    const discountValue = items.reduce((sum, one) => sum + one.quantity * one.unitPrice, 0) - order.total;
    const invoice = add(c.var, {
      items,
      customerId: order.userId,
      paymentType: owedOf(order) > 0 ? "CREDIT" : "CASH",
      discountType: discountValue > 0 ? "AMOUNT" : null,
      discountValue,
      madeOf,
    });
    return ok(c, show(c.var, invoice), undefined, 201);
  });

  app.post("/v0/invoices", can("orders.create"), async (c) => {
    const body = await bodyOf(c);
    const fields = fieldsOf(body);
    if (!fields.items?.length) return invalid(c, "فاکتور ردیفی ندارد");
    const invoice = add(c.var, fields);
    // Creating and issuing in one request needs the exact value true. Otherwise the invoice stays
    // a draft.
    if (body.issue === true) issue(c.var, invoice);
    return ok(c, show(c.var, invoice), undefined, 201);
  });

  app.get("/v0/invoices/:id", can("orders.view"), (c) => ok(c, show(c.var, find(c))));

  // Only drafts can be edited, and the status is checked before the body is read. Fields missing
  // from the body keep their values.
  app.put("/v0/invoices/:id", can("orders.create"), async (c) =>
    ok(c, show(c.var, touch(find(c, "DRAFT"), fieldsOf(await bodyOf(c))))),
  );

  app.delete("/v0/invoices/:id", can("orders.create"), (c) => {
    const invoices = invoicesOf(c.var);
    // `find` throws for a missing or non-draft invoice before anything is removed. This also means
    // that a numbered invoice cannot be deleted, only cancelled.
    invoices.splice(invoices.indexOf(find(c, "DRAFT")), 1);
    return ok(c, null);
  });

  app.post("/v0/invoices/:id/issue", can("orders.create"), (c) =>
    ok(c, show(c.var, issue(c.var, find(c, "DRAFT")))),
  );

  // The invoice keeps its number and items and stays in the list. `as const` keeps the status a
  // literal type, which `touch` requires.
  app.post("/v0/invoices/:id/cancel", can("orders.cancel"), (c) => {
    const changes = { status: "CANCELLED", cancelledAt: new Date().toISOString() } as const;
    return ok(c, show(c.var, touch(find(c, "ISSUED"), changes)));
  });

  // Copies what the user entered, but not the number, dates, share token or status, so the copy
  // starts with the blank values. Items are cloned deeply, because a shared list would let changes
  // to one invoice reach the other. The kind is left to the caller.
  const copyOf = ({ items, customerId, buyerSnapshot, paymentType, ...invoice }: StoredInvoice) => ({
    items: structuredClone(items),
    customerId,
    buyerSnapshot,
    paymentType,
    discountType: invoice.discountType,
    discountValue: invoice.discountValue,
    note: invoice.note,
  });

  app.post("/v0/invoices/:id/convert", can("orders.create"), (c) => {
    const proforma = find(c, "ISSUED");
    if (proforma.kind !== "PROFORMA") return invalid(c, "این سند پیش‌فاکتور نیست");
    const madeOf = `invoice-${proforma.id}`;
    // A cancelled result does not count, so the pro-forma can then be converted again.
    const made = invoicesOf(c.var).find((one) => one.madeOf === madeOf && one.status !== "CANCELLED");
    if (made)
      throw new Refusal(
        "ALREADY_CONVERTED",
        `این پیش‌فاکتور پیش‌تر به فاکتور ${made.formattedNumber} تبدیل شده است`,
        409,
      );
    // The kind is not passed on, so the copy takes the blank default INVOICE. It is issued at once
    // and never stays a draft.
    return ok(c, show(c.var, issue(c.var, add(c.var, { ...copyOf(proforma), madeOf }))));
  });

  app.post("/v0/invoices/:id/duplicate", can("orders.create"), (c) => {
    // Works from any status, and the copy is a new draft of the same kind.
    const invoice = find(c);
    return ok(c, show(c.var, add(c.var, { ...copyOf(invoice), kind: invoice.kind })));
  });

  app.post("/v0/invoices/:id/share-link", can("orders.create"), async (c) => {
    const invoice = find(c, "ISSUED", "CANCELLED");
    const { regenerate } = await bodyOf(c);
    // An existing token is kept unless a new one is asked for, so links already sent continue to
    // match. The token is the first eight hexadecimal digits of a random UUID.
    if (!invoice.shareToken || regenerate === true) touch(invoice, { shareToken: randomUUID().slice(0, 8) });
    const { shareUrl, shareToken } = show(c.var, invoice);
    return ok(c, { shareUrl, shareToken });
  });

  app.delete("/v0/invoices/:id/share-link", can("orders.create"), (c) => {
    touch(find(c), { shareToken: null });
    return ok(c, null);
  });

  app.post("/v0/invoices/:id/send-sms", can("orders.create"), async (c) => {
    const invoice = find(c, "ISSUED");
    // Accepts eleven Latin digits starting with 09. Other forms, such as a country code in front,
    // are refused.
    if (!/^09[0-9]{9}$/.test(textOf((await bodyOf(c)).mobile))) return invalid(c, "شماره موبایل درست نیست");
    if (!invoice.shareToken) touch(invoice, { shareToken: randomUUID().slice(0, 8) });
    return ok(c, null);
  });

  app.get("/v0/invoices/:id/pdf", can("orders.view"), (c) =>
    c.body(printInvoice(show(c.var, find(c))), 200, { "content-type": "application/pdf" }),
  );

  // Sends an SVG instead of a JPEG. The app's image views display both.
  app.get("/v0/invoices/:id/jpeg", can("orders.view"), (c) =>
    c.body(drawInvoice(show(c.var, find(c)), c.var.business.name, businessCurrencyOf(c.var).symbol), 200, {
      "content-type": "image/svg+xml",
    }),
  );
};
