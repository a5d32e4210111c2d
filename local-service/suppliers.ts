/*
 * Serves the supplier register: search by page, lookup, create, edit, delete, restore and
 * switching the active flag. Handlers change the array and objects from `suppliersOf` in place,
 * with no separate save step. The balance is not a stored field but is computed from the books on
 * demand, and it decides whether a delete removes or archives and whether a supplier may be
 * deactivated.
 */
import { matches } from "@/domain/text/search";
import { nextId } from "./catalog/records";
import { type Ctx, can, type Feature } from "./context";
import { partyBalance } from "./finance/books";
import { booksOf } from "./finance/records";
import { type Body, bodyOf, invalid, notFound, ok, refuse, textOf } from "./reply";
import { type Supplier, suppliersOf } from "./sample/suppliers";

/**
 * An absent or empty filter lets both values through. "true" keeps suppliers whose value is true,
 * and other text, such as "false" or "1", keeps those whose value is false.
 */
const isAsked = (filter: string | undefined, value: boolean) => !filter || value === (filter === "true");

/**
 * A supplier must pass all the filters. `archived` works differently from the rest: leaving it out
 * hides archived suppliers, and "true" shows the archived ones alone.
 */
function isWanted(supplier: Supplier, filters: Record<string, string | undefined>) {
  const { q, hasMobile, hasAddress, archived, active } = filters;
  return (
    matches(q, supplier.name, supplier.mobile, supplier.email) &&
    (supplier.archivedAt !== null) === (archived === "true") &&
    isAsked(hasMobile, supplier.mobile !== "") &&
    isAsked(hasAddress, supplier.address !== "") &&
    isAsked(active, supplier.isActive)
  );
}

/**
 * Returns the checked fields, or a message as a plain string if one is wrong, so callers test for
 * a string. With `old`, a field that is missing or null in the body keeps its old value, while an
 * empty string is taken as the new one.
 */
function fieldsOf(c: Ctx, body: Body, old?: Supplier) {
  const text = (field: "name" | "mobile" | "email" | "address") => textOf(body[field] ?? old?.[field]);
  const fields = {
    name: text("name"),
    mobile: text("mobile"),
    email: text("email"),
    address: text("address"),
  };
  if (!fields.name) return "نام تامین‌کننده را وارد کنید";
  if (!fields.mobile && !fields.email) return "شماره موبایل یا ایمیل لازم است";
  // `one !== old` compares objects, so a supplier may keep its own number while being edited.
  // Empty numbers do not clash, because a supplier may have just an email.
  const isTaken = (one: Supplier) => one !== old && one.mobile !== "" && one.mobile === fields.mobile;
  if (suppliersOf(c.var).some(isTaken)) return "تامین‌کنندهٔ دیگری با این شماره موبایل ثبت شده است";
  return fields;
}

/** Negative if the shop owes the supplier money. */
const balanceOf = (c: Ctx, { partyId }: Supplier) => partyBalance(booksOf(c.var), partyId);
const show = (c: Ctx, supplier: Supplier) => ({ ...supplier, balance: balanceOf(c, supplier) });

/**
 * Accepts the party id or the numeric id: for a supplier created here with id 12, both
 * "cnew00000012" and "12" find it.
 */
const findSupplier = (c: Ctx) => {
  const id = c.req.param("id");
  return suppliersOf(c.var).find((one) => one.partyId === id || String(one.id) === id);
};

export const suppliers: Feature = (app) => {
  app.get("/v0/suppliers/page", can("suppliers.view"), (c) => {
    const { limit, offset, ...filters } = c.req.query();
    // A missing or non-numeric offset counts as 0, and a limit that is missing, zero or
    // non-numeric as 30. Offset 60 with limit 20 gives matches 60 to 79, counted from 0, while
    // `total` still counts the matches of all pages.
    const start = Number(offset) || 0;
    const found = suppliersOf(c.var).filter((one) => isWanted(one, filters));
    const items = found.slice(start, start + (Number(limit) || 30)).map((one) => show(c, one));
    return ok(c, { items, total: found.length });
  });

  app.get("/v0/suppliers/:id", can("suppliers.view"), (c) => {
    const supplier = findSupplier(c);
    return supplier ? ok(c, show(c, supplier)) : notFound(c, "تامین‌کننده");
  });

  app.post("/v0/suppliers", can("suppliers.create"), async (c) => {
    const fields = fieldsOf(c, await bodyOf(c));
    if (typeof fields === "string") return invalid(c, fields);
    const suppliers = suppliersOf(c.var);
    const id = nextId(suppliers);
    const supplier = {
      ...fields,
      id,
      partyId: `cnew${String(id).padStart(8, "0")}`,
      isActive: true,
      archivedAt: null,
    };
    // Added at the front, so the newest supplier comes first on the page, which keeps the array's
    // order.
    suppliers.unshift(supplier);
    return ok(c, supplier, "تامین‌کننده ثبت شد", 201);
  });

  app.patch("/v0/suppliers/:id", can("suppliers.edit"), async (c) => {
    const supplier = findSupplier(c);
    if (!supplier) return notFound(c, "تامین‌کننده");
    if (supplier.archivedAt) return refuse(c, 409, "ARCHIVED", "تامین‌کننده بایگانی شده است؛ اول بازگردانیدش");
    const fields = fieldsOf(c, await bodyOf(c), supplier);
    return typeof fields === "string"
      ? invalid(c, fields)
      : ok(c, Object.assign(supplier, fields), "تامین‌کننده ویرایش شد");
  });

  app.delete("/v0/suppliers/:id", can("suppliers.delete"), (c) => {
    const supplier = findSupplier(c);
    if (!supplier) return notFound(c, "تامین‌کننده");
    // A balance of either sign counts as open, so -500 and 500 both archive the supplier. At
    // exactly zero the record is taken out of the array and cannot be restored.
    if (balanceOf(c, supplier) !== 0) {
      supplier.archivedAt = new Date().toISOString();
      return ok(c, { outcome: "archived" }, "این تامین‌کننده حساب باز دارد و بایگانی شد");
    }
    const suppliers = suppliersOf(c.var);
    suppliers.splice(suppliers.indexOf(supplier), 1);
    return ok(c, { outcome: "deleted" }, "تامین‌کننده حذف شد");
  });

  app.post("/v0/suppliers/:id/restore", can("suppliers.edit"), (c) => {
    const supplier = findSupplier(c);
    if (!supplier) return notFound(c, "تامین‌کننده");
    return ok(c, Object.assign(supplier, { archivedAt: null }), "تامین‌کننده از بایگانی بازگردانده شد");
  });

  app.post("/v0/suppliers/:id/activate", can("suppliers.edit"), (c) => {
    const supplier = findSupplier(c);
    if (!supplier) return notFound(c, "تامین‌کننده");
    return ok(c, Object.assign(supplier, { isActive: true }), "تامین‌کننده فعال شد");
  });

  app.post("/v0/suppliers/:id/deactivate", can("suppliers.edit"), (c) => {
    const supplier = findSupplier(c);
    if (!supplier) return notFound(c, "تامین‌کننده");
    if (balanceOf(c, supplier) !== 0) {
      return refuse(c, 409, "UNSETTLED", "حساب این تامین‌کننده هنوز تسویه نشده است");
    }
    return ok(c, Object.assign(supplier, { isActive: false }), "تامین‌کننده غیرفعال شد");
  });
};
