/*
 * Lists, creates, changes, archives and deletes customers, and lists the customer groups. Handlers
 * work directly on the array from `customersOf`, and both create and change pass through
 * `fieldsOf`, which returns the cleaned fields or an error message. Archiving keeps a customer
 * whom orders still refer to, and such a customer must be restored before being edited.
 */
import { toLatinDigits } from "@/domain/text/digits";
import { matches } from "@/domain/text/search";
import { nextId } from "./catalog/records";
import { type Ctx, can, type Feature } from "./context";
import { ordersOf } from "./orders/records";
import { type Body, bodyOf, invalid, notFound, ok, refuse, textOf } from "./reply";
import { type Customer, customersOf, GROUPS } from "./sample/customers";

/**
 * Matches 11 Latin digits only, which is why `fieldsOf` converts the digits before testing.
 */
const MOBILE = /^09\d{9}$/;

/**
 * Filters arrive as query text, and a missing one excludes nobody. The exception is `archived`:
 * unless it is "true", only customers who are not archived are found.
 */
function isWanted(customer: Customer, filters: Record<string, string | undefined>) {
  const { q, groupId, ungrouped, hasMobile, archived, active } = filters;
  return (
    matches(q, customer.firstName, customer.lastName, customer.mobile, customer.email) &&
    (customer.archivedAt !== null) === (archived === "true") &&
    (!groupId || customer.customerGroupIds.includes(Number(groupId))) &&
    (ungrouped !== "true" || customer.customerGroupIds.length === 0) &&
    (!hasMobile || (customer.mobile !== "") === (hasMobile === "true")) &&
    (!active || customer.isActive === (active === "true"))
  );
}

/**
 * Fields missing from the body keep their old value. Digits are converted before the checks, so
 * the same number typed in Persian and Latin digits counts as a duplicate.
 */
function fieldsOf(c: Ctx, body: Body, old?: Customer) {
  const text = (field: "firstName" | "lastName" | "mobile" | "email") => textOf(body[field] ?? old?.[field]);
  const fields = {
    firstName: text("firstName"),
    lastName: text("lastName"),
    mobile: toLatinDigits(text("mobile")),
    email: text("email"),
  };
  if (!fields.firstName) return "نام مشتری را وارد کنید";
  if (fields.mobile && !MOBILE.test(fields.mobile)) return "شماره موبایل معتبر نیست";
  // `old` is the stored object itself, so comparing by identity lets a customer keep their own
  // number. Several customers may have no number at all.
  const isTaken = (one: Customer) => one !== old && one.mobile !== "" && one.mobile === fields.mobile;
  if (customersOf(c.var).some(isTaken)) return "مشتری دیگری با این شماره موبایل ثبت شده است";
  const chosen = Array.isArray(body.customerGroupIds) ? body.customerGroupIds : (old?.customerGroupIds ?? []);
  // Filtering the known groups, rather than the given ids, drops unknown ids and repeats and keeps
  // the order of `GROUPS`. With groups 1, 2 and 3, a choice of [3, 1, 3] would give [1, 3].
  return { ...fields, customerGroupIds: GROUPS.map((one) => one.id).filter((id) => chosen.includes(id)) };
}

const findCustomer = (c: Ctx) => customersOf(c.var).find((one) => one.id === Number(c.req.param("id")));

export const customers: Feature = (app) => {
  app.get("/v0/customers/page", can("customers.view"), (c) => {
    // Paging values are taken out so that only the filters reach `isWanted`.
    const { limit, offset, ...filters } = c.req.query();
    const start = Number(offset) || 0;
    const found = customersOf(c.var).filter((one) => isWanted(one, filters));
    // `total` counts all matches, not just this page. Offset 30 without a limit returns the
    // matches at positions 30 to 59.
    return ok(c, { items: found.slice(start, start + (Number(limit) || 30)), total: found.length });
  });

  app.get("/v0/customers/:id", can("customers.view"), (c) => {
    const customer = findCustomer(c);
    return customer ? ok(c, customer) : notFound(c, "مشتری");
  });

  app.post("/v0/customers", can("customers.edit"), async (c) => {
    const fields = fieldsOf(c, await bodyOf(c));
    if (typeof fields === "string") return invalid(c, fields);
    const customers = customersOf(c.var);
    const customer = {
      ...fields,
      id: nextId(customers),
      isActive: true,
      archivedAt: null,
      createdAt: new Date().toISOString(),
    };
    // Added at the front, so the newest customer comes first on the page.
    customers.unshift(customer);
    return ok(c, customer, "مشتری ثبت شد", 201);
  });

  app.patch("/v0/customers/:id", can("customers.edit"), async (c) => {
    const customer = findCustomer(c);
    if (!customer) return notFound(c, "مشتری");
    if (customer.archivedAt) return refuse(c, 409, "ARCHIVED", "مشتری بایگانی شده است؛ اول او را بازگردانید");
    const fields = fieldsOf(c, await bodyOf(c), customer);
    return typeof fields === "string"
      ? invalid(c, fields)
      : ok(c, Object.assign(customer, fields), "مشتری ویرایش شد");
  });

  app.delete("/v0/customers/:id", can("customers.delete"), (c) => {
    const customer = findCustomer(c);
    if (!customer) return notFound(c, "مشتری");
    // Orders refer to the customer by `userId`, so removing one who has orders would leave those
    // references without a target. The `outcome` tells the client which of the two happened.
    if (ordersOf(c.var).some((order) => order.userId === customer.id)) {
      customer.archivedAt = new Date().toISOString();
      return ok(c, { outcome: "archived" }, "این مشتری خرید دارد و بایگانی شد");
    }
    const customers = customersOf(c.var);
    customers.splice(customers.indexOf(customer), 1);
    return ok(c, { outcome: "deleted" }, "مشتری حذف شد");
  });

  // Registers one POST route per action, each assigning fixed fields. Unlike the edit route, these
  // also accept archived customers, which "restore" depends on. Restoring leaves `isActive` as it
  // was.
  const change = (action: string, fields: Partial<Customer>, message: string) =>
    app.post(`/v0/customers/:id/${action}`, can("customers.edit"), (c) => {
      const customer = findCustomer(c);
      return customer ? ok(c, Object.assign(customer, fields), message) : notFound(c, "مشتری");
    });
  change("restore", { archivedAt: null }, "مشتری از بایگانی بازگردانده شد");
  change("activate", { isActive: true }, "مشتری فعال شد");
  change("deactivate", { isActive: false }, "مشتری غیرفعال شد");

  app.get("/v0/customer-groups", can("customers.view", "customers.groups.view"), (c) => {
    const customers = customersOf(c.var);
    return ok(
      c,
      (c.var.business.filled === "empty" ? [] : GROUPS).map(({ pricePercent, ...group }) => ({
        ...group,
        archivedAt: null,
        memberCount: customers.filter((one) => !one.archivedAt && one.customerGroupIds.includes(group.id))
          .length,
        priceCount: pricePercent === 100 ? 0 : 12,
      })),
    );
  });
};
