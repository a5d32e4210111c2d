/*
 * Serves goods receipts and the older sample documents over HTTP: listing, showing, drafting,
 * editing and confirming. The handlers change the records from inventoryDocumentsOf in place, so
 * they rely on getting the same list on the next call. A draft leaves stock alone; confirming is
 * the step that moves it, and after that the document can be neither edited nor confirmed again.
 * Input goes through fieldsOf before anything is stored, and answers are built by summary for the
 * list and by show for a single document.
 */
import type { InventoryDocumentStatus, InventoryDocumentType } from "@/domain/inventory/document-labels";
import { matches } from "@/domain/text/search";
import { catalogOf, nextId } from "../catalog/records";
import { type Ctx, can, type Feature } from "../context";
import { type Body, bodyOf, ok, Refusal, textOf } from "../reply";
import { MAIN_BRANCH } from "../sample/branches";
import { SAMPLE_USERS } from "../sample/people";
import { suppliersOf } from "../sample/suppliers";
import { type Place, records } from "../shop";
import { branchName, findVariant, moveStock } from "./stock";

interface Line {
  id: number;
  variantId: number;
  /**
   * Quantity of the variant, which may be fractional, like the 2.5 in the first sample document.
   */
  value: number;
  /**
   * Null means that no price was given. A price of 0 is different: it still makes the document
   * count as priced.
   */
  unitPrice: number | null;
  expirationDate: string | null;
}

interface DocumentRecord {
  id: number;
  type: InventoryDocumentType;
  status: InventoryDocumentStatus;
  description: string | null;
  documentDate: string;
  createdAt: string;
  branchId: number;
  /**
   * Compared with the partyId of the suppliers to find the supplier's name. Null on sample
   * documents that are not receipts.
   */
  partyId: string | null;
  createdBy: number;
  /**
   * Stays null until the document is confirmed.
   */
  confirmedBy: number | null;
  items: Line[];
}

const DAY = 86_400_000;

/** Goods receipts, and sample documents of types that only older versions of the app recorded. Newest first. */
export const inventoryDocumentsOf = records("inventory-documents", (place): DocumentRecord[] => {
  if (place.business.filled === "empty") return [];
  const suppliers = suppliersOf(place);
  // Each row is type, status, description and lines; each line is variant id, quantity and unit
  // price.
  const rows: [
    InventoryDocumentType,
    InventoryDocumentStatus,
    string | null,
    [number, number, number | null][],
  ][] = [
    [
      "GOODS_RECEIPT",
      "DRAFT",
      "بار صبح؛ دو کارتن هنوز باز نشده است",
      [
        [10, 6, 1_590_000],
        [20, 12, 830_000],
        [70, 2.5, null],
      ],
    ],
    ["GOODS_RECEIPT", "CONFIRMED", null, [[30, 8, 940_000]]],
    [
      "GOODS_RECEIPT",
      "CONFIRMED",
      "خرید فصل",
      [
        [80, 24, 120_000],
        [90, 24, 95_000],
      ],
    ],
    ["INVENTORY_WASTE", "CONFIRMED", "شکسته در حمل", [[100, 1, null]]],
    ["INVENTORY_INCREASE", "DRAFT", null, [[110, 3, 210_000]]],
    ["INVENTORY_DECREASE", "CONFIRMED", null, [[120, 1, null]]],
    ["INVENTORY_ADJUSTMENT", "CONFIRMED", "انبارگردانی پارسال", [[130, 9, null]]],
  ];
  return rows.map(([type, status, description, lines], index) => {
    const createdAt = new Date(Date.now() - index * 3 * DAY).toISOString();
    return {
      id: 60 - index,
      type,
      status,
      description,
      documentDate: createdAt.slice(0, 10),
      createdAt,
      branchId: MAIN_BRANCH,
      partyId: type === "GOODS_RECEIPT" ? (suppliers[index % suppliers.length]?.partyId ?? null) : null,
      createdBy: SAMPLE_USERS.warehouse.id,
      confirmedBy: status === "CONFIRMED" ? SAMPLE_USERS.manager.id : null,
      items: lines.map(([variantId, value, unitPrice], line) => ({
        id: (60 - index) * 10 + line,
        variantId,
        value,
        unitPrice,
        expirationDate: null,
      })),
    };
  });
});

const isIncoming = ({ type }: DocumentRecord) => type === "GOODS_RECEIPT" || type === "INVENTORY_INCREASE";

/**
 * Takes the lines and both user ids out of the spread so that they do not reach the response raw.
 * show adds them back in their own format.
 */
function headOf(place: Place, { items, createdBy, confirmedBy, ...document }: DocumentRecord) {
  const supplier = suppliersOf(place).find((one) => one.partyId === document.partyId);
  return {
    ...document,
    branch: { id: document.branchId, name: branchName(place, document.branchId) },
    supplier: supplier ? { partyId: supplier.partyId, name: supplier.name } : null,
  };
}

function summary(place: Place, document: DocumentRecord) {
  const priced = document.items.filter((one) => one.unitPrice !== null);
  // Lines without a price are left out of the total. In the first sample document, 6 × 1,590,000
  // plus 12 × 830,000 gives 19,500,000, and the 2.5 of variant 70 adds nothing. Types that are not
  // incoming get null even when priced.
  return {
    ...headOf(place, document),
    lineCount: document.items.length,
    hasPrice: priced.length > 0,
    incomingTotal:
      isIncoming(document) && priced.length > 0
        ? priced.reduce((sum, one) => sum + one.value * (one.unitPrice ?? 0), 0)
        : null,
  };
}

function show(c: Ctx, document: DocumentRecord) {
  // A null confirmedBy matches nobody, so an unconfirmed document gets null instead of a person.
  const person = (id: number | null) => {
    const found = c.var.shop.people.find((one) => one.id === id);
    return found
      ? { firstName: found.firstName, lastName: found.lastName, mobile: found.mobile, email: null }
      : null;
  };
  return {
    ...headOf(c.var, document),
    createdByAdmin: person(document.createdBy),
    confirmedByAdmin: person(document.confirmedBy),
    items: document.items.map((line) => {
      // A line whose variant is not found stays in the response, just without variant details.
      const found = findVariant(c.var, line.variantId);
      return {
        ...line,
        value: String(line.value),
        variant: found && {
          product: { name: found.product.name },
          sku: found.variant.sku,
          primaryBarcode: found.variant.primaryBarcode,
          systemBarcode: found.variant.systemBarcode,
          inventories: found.variant.stock,
        },
      };
    }),
  };
}

function find(c: Ctx): DocumentRecord {
  // An id that is not numeric becomes NaN, which equals nothing, so it ends in the same 404 as an
  // unknown id.
  const document = inventoryDocumentsOf(c.var).find((one) => one.id === Number(c.req.param("id")));
  if (!document) throw new Refusal("NOT_FOUND", "سند انبار پیدا نشد", 404);
  return document;
}

/**
 * Checks the body for both creating and editing, and throws at the first problem. The description
 * is not part of the result, so callers set it themselves.
 */
function fieldsOf(place: Place, body: Body) {
  const items = Array.isArray(body.items)
    ? (body.items as { variantId: number; value: number; unitPrice?: number }[])
    : [];
  if (!catalogOf(place).branches.some((one) => one.id === body.branchId))
    throw new Refusal("VALIDATION", "شعبه را انتخاب کنید");
  if (!suppliersOf(place).some((one) => one.partyId === body.supplierPartyId))
    throw new Refusal("VALIDATION", "تامین‌کننده را انتخاب کنید");
  if (items.length === 0) throw new Refusal("VALIDATION", "دست‌کم یک کالا به سند اضافه کنید");
  // The negated test also refuses a missing value or NaN. Testing for value <= 0 would be false
  // for both and let them through.
  if (items.some((one) => !(one.value > 0))) throw new Refusal("VALIDATION", "مقدار همهٔ کالاها را وارد کنید");
  // Line ids are the current time plus the position, so they differ within one document. An edit
  // gives all lines new ids.
  return {
    branchId: Number(body.branchId),
    partyId: String(body.supplierPartyId),
    items: items.map(({ variantId, value, unitPrice = null }, index) => ({
      id: Date.now() + index,
      variantId,
      value,
      unitPrice,
      expirationDate: null,
    })),
  };
}

export const inventoryDocuments: Feature = (app) => {
  app.get("/v0/documents/page", can("inventory.documents"), (c) => {
    const { type, status, q, limit, offset } = c.req.query();
    const start = Number(offset) || 0;
    // The text search comes after summary because it needs the supplier name, which the record
    // itself does not hold.
    const found = inventoryDocumentsOf(c.var)
      .filter((one) => (!type || one.type === type) && (!status || one.status === status))
      .map((one) => summary(c.var, one))
      .filter((one) => matches(q, String(one.id), one.description, one.supplier?.name));
    // The total counts the matches before paging. A missing or zero limit means 50; offset 50 with
    // limit 20 returns indexes 50 to 69.
    return ok(c, { items: found.slice(start, start + (Number(limit) || 50)), total: found.length });
  });

  app.get("/v0/documents/:id", can("inventory.view"), (c) => ok(c, show(c, find(c))));

  app.post("/v0/documents", can("inventory.documents"), async (c) => {
    const body = await bodyOf(c);
    const now = new Date().toISOString();
    const document: DocumentRecord = {
      id: nextId(inventoryDocumentsOf(c.var)),
      type: "GOODS_RECEIPT",
      status: "DRAFT",
      description: textOf(body.description) || null,
      documentDate: now.slice(0, 10),
      createdAt: now,
      createdBy: c.var.person.id,
      confirmedBy: null,
      ...fieldsOf(c.var, body),
    };
    // Added at the front to keep the list newest first. If fieldsOf refused the body, the request
    // has ended before this point and nothing is stored.
    inventoryDocumentsOf(c.var).unshift(document);
    return ok(c, show(c, document), "پیش‌نویس ذخیره شد؛ برای ورود کالا آن را تایید کنید", 201);
  });

  app.patch("/v0/documents/:id", can("inventory.documents"), async (c) => {
    const document = find(c);
    // Confirming moves stock by the document's lines, so changing them afterwards would make the
    // document disagree with the stock.
    if (document.status !== "DRAFT" || document.type !== "GOODS_RECEIPT")
      throw new Refusal("READ_ONLY", "این سند ویرایش نمی‌شود", 409);
    const body = await bodyOf(c);
    // Leaving the key out keeps the old description, while sending an empty one clears it to null.
    const description = "description" in body ? textOf(body.description) || null : document.description;
    // Branch, supplier and lines are replaced as a whole, so an edit has to send all three.
    // fieldsOf runs before Object.assign, so a refusal leaves the draft as it was.
    Object.assign(document, fieldsOf(c.var, body), { description });
    return ok(c, show(c, document), "پیش‌نویس سند ویرایش شد");
  });

  app.post("/v0/documents/:id/confirm", can("inventory.confirm"), (c) => {
    const document = find(c);
    // Without this check, a repeated confirmation would add the same quantities to stock again.
    if (document.status !== "DRAFT") throw new Refusal("ALREADY_CONFIRMED", "این سند تایید شده است", 409);
    // Adds the quantity whatever the type is. This fits the drafts that can get here: receipts and
    // the sample increase.
    for (const { variantId, value } of document.items) moveStock(c.var, variantId, document.branchId, value);
    document.status = "CONFIRMED";
    document.confirmedBy = c.var.person.id;
    return ok(c, show(c, document), "سند انبار تایید شد");
  });
};
