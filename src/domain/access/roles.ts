/*
 * Defines the standard roles and works out which permissions a member holds.
 * `businessRoleGrantInput` turns a role of the business into part of a `PermissionInput`; the
 * caller adds the member's role key and personal lists, and `resolveEffectivePermissions` computes
 * the result. There, `baseGrants` settles what the role gives, then extras are added, revoked
 * permissions are taken out and bundles are completed, in that order. The last two functions
 * translate between standard role keys and the older role codes.
 */
import { completeBundles, expandPermissions, isReadOnlyPermission, withoutPermissions } from "./grants";
import {
  FINANCIAL_REPORT_KEYS,
  type PermissionKey,
  PURCHASE_REPORT_KEYS,
  SALES_REPORT_KEYS,
} from "./permission-records";
import { OWNER_EXCLUSIVE_PERMISSIONS, PERMISSION_KEYS, parsePermissionKeys } from "./permissions";

/**
 * `as const` keeps each key as a literal type. `StandardRoleKey` is derived from these entries, so
 * a role added here does not compile until `STANDARD_ROLE_PERMISSIONS` has a list for it.
 */
export const STANDARD_ROLES = [
  {
    key: "owner",
    title: "مالک",
    description: "دسترسی کامل به همه بخش‌ها، از جمله تنظیمات مالی و حذف فروشگاه",
  },
  {
    key: "manager",
    title: "مدیر",
    description: "اداره روزمره فروشگاه؛ به تنظیمات حساس مالی، دامنه و اسکریپت‌ها دسترسی ندارد",
  },
  {
    key: "cashier",
    title: "صندوقدار",
    description: "فروش، تخفیف دستی و دریافت وجه در صندوق؛ کارهای دیگر صندوق را «تنظیمات صندوق» تعیین می‌کند",
  },
  {
    key: "online_sales",
    title: "اپراتور فروش آنلاین",
    description: "سفارش‌های آنلاین، ارسال، بررسی فیش و پاسخ به مشتری؛ قیمت و تنظیمات را تغییر نمی‌دهد",
  },
  {
    key: "marketing",
    title: "بازاریاب و محتوا",
    description: "محتوای سایت، کمپین‌های تخفیف و دسته‌بندی مشتریان؛ به قیمت خرید و امور مالی دسترسی ندارد",
  },
  {
    key: "content_editor",
    title: "عکاس و محتوا",
    description:
      "ویرایش عکس و توضیحات کالا و کار با استودیو؛ قیمت خرید و موجودی را نمی‌بیند و قیمت را تغییر نمی‌دهد",
  },
  {
    key: "warehouse",
    title: "انباردار",
    description:
      "تعریف و ویرایش کالا، موجودی و تأمین‌کنندگان؛ قیمت فروش را تغییر نمی‌دهد و به فروش و مالی دسترسی ندارد",
  },
  {
    key: "accountant",
    title: "حسابدار",
    description: "حسابداری، خزانه، مالیات و گزارش‌ها؛ کالا و موجودی را فقط می‌بیند",
  },
  { key: "viewer", title: "مشاهده‌گر", description: "فقط مشاهده؛ هیچ تغییری نمی‌تواند ثبت کند" },
] as const;

export type StandardRole = (typeof STANDARD_ROLES)[number];
export type StandardRoleKey = StandardRole["key"];

export const STANDARD_ROLE_KEYS = STANDARD_ROLES.map((role) => role.key);

/** What each role grants before implied permissions and bundles are added. */
export const STANDARD_ROLE_PERMISSIONS: Record<StandardRoleKey, PermissionKey[]> = {
  owner: PERMISSION_KEYS,
  manager: PERMISSION_KEYS.filter((key) => !OWNER_EXCLUSIVE_PERMISSIONS.includes(key)),
  cashier: [
    "mobile.access",
    "orders.create",
    "payments.record",
    "pricing.discount",
    "products.view",
    "customers.edit",
    "installments.view",
  ],
  online_sales: [
    "mobile.access",
    "orders.create",
    "orders.process",
    "orders.shipping",
    "orders.followups",
    "orders.cancel",
    "payments.review_receipts",
    "products.view",
    "inventory.view",
    "customers.edit",
    "conversations.reply",
    "conversations.assign",
  ],
  marketing: [
    "mobile.access",
    "products.content",
    "pricing.discount",
    "customers.groups",
    "customers.view",
    "website.pages",
    "website.blog",
    "website.seo",
    "website.theme",
    "chat.use",
    "studio.manage",
  ],
  content_editor: ["mobile.access", "products.content", "chat.use", "studio.create"],
  warehouse: [
    "mobile.access",
    "products.create",
    "products.edit",
    "products.categories",
    "products.attributes",
    "products.labels",
    "inventory.documents",
    "inventory.confirm",
    "inventory.stock_adjust",
    "inventory.limits",
    "inventory.locations.manage",
    "suppliers.create",
    "suppliers.edit",
  ],
  accountant: [
    "mobile.access",
    "dashboard.view",
    "orders.view",
    "sales.view_amounts",
    "payments.record",
    "payments.refund",
    "payments.review_receipts",
    "products.view",
    "products.view_profit",
    "inventory.view",
    "customers.view",
    "suppliers.view",
    "parties.manage",
    "installments.manage",
    "treasury.record",
    "treasury.reverse",
    "expenses.record",
    "cheques.manage",
    "pos.shift_reports",
    ...SALES_REPORT_KEYS,
    ...PURCHASE_REPORT_KEYS,
    ...FINANCIAL_REPORT_KEYS,
  ],
  viewer: PERMISSION_KEYS.filter(isReadOnlyPermission),
};

/**
 * The cast only satisfies the type of `includes`; a value that is not a string simply matches
 * nothing. The comparison is case-sensitive, so the older code "OWNER" is not a standard role key.
 */
export function isStandardRoleKey(value: unknown): value is StandardRoleKey {
  return STANDARD_ROLE_KEYS.includes(value as StandardRoleKey);
}

/**
 * Returns undefined for a key that is not a standard role, so it accepts unchecked values.
 */
export function getStandardRole(key: unknown): StandardRole | undefined {
  return STANDARD_ROLES.find((role) => role.key === key);
}

/**
 * Gives the role as defined here, without the changes of a business or a member;
 * `resolveEffectivePermissions` takes those into account.
 */
export function getStandardRolePermissions(roleKey: StandardRoleKey): Set<string> {
  return completeBundles(expandPermissions(STANDARD_ROLE_PERMISSIONS[roleKey]));
}

export const BUSINESS_ROLE_KINDS = ["custom", "standard_override"] as const;

/** A role that the business created (`custom`), or its changes to a standard role (`standard_override`). */
export type BusinessRole = {
  /**
   * Code below tests only for "standard_override" and handles every other kind as a custom role.
   */
  kind: (typeof BUSINESS_ROLE_KINDS)[number];
  /**
   * For an override, the standard role that it changes; it has no effect on a custom role here.
   */
  key?: string;
  /**
   * Only an explicit false switches the role off; a missing value counts as active.
   */
  isActive?: boolean;
  /**
   * Read for custom roles only, while the two lists below are read for overrides only.
   */
  permissions?: unknown;
  addedPermissions?: unknown;
  removedPermissions?: unknown;
};

/** The permission lists come from stored records and may be invalid: non-arrays and unknown keys are ignored. */
export type PermissionInput = {
  /**
   * If this is an array, even an empty one, `roleKey` and both role lists are ignored. Any other
   * value leaves the standard role in force.
   */
  customPermissions?: unknown;
  /**
   * A missing or unknown key grants nothing by itself, so the member then holds only what comes
   * from `extraPermissions`.
   */
  roleKey?: string;
  roleAddedPermissions?: unknown;
  roleRemovedPermissions?: unknown;
  extraPermissions?: unknown;
  revokedPermissions?: unknown;
};

/**
 * Returns what a role of the business changes in the permissions of a member with the standard role `memberRoleKey`. An
 * active custom role replaces the standard role, even if it grants nothing.
 */
export function businessRoleGrantInput(
  memberRoleKey: string,
  role: BusinessRole | null | undefined,
): PermissionInput {
  // An empty result changes nothing: merged with the member's `roleKey`, it leaves the standard
  // role as it is.
  if (!role || role.isActive === false) return {};
  if (role.kind !== "standard_override") {
    // A list that is not an array becomes an empty one instead of being left out, because without
    // an array `baseGrants` would fall back to the standard role.
    return { customPermissions: Array.isArray(role.permissions) ? role.permissions : [] };
  }
  // The owner role cannot be overridden, and an override of "cashier" does nothing for a member
  // who is a "warehouse".
  if (memberRoleKey === "owner" || role.key !== memberRoleKey) return {};
  return { roleAddedPermissions: role.addedPermissions, roleRemovedPermissions: role.removedPermissions };
}

/**
 * Returns the permissions that a member holds. `revokedPermissions` win over every grant; `roleRemovedPermissions` only
 * change the role, so `extraPermissions` can grant them again.
 */
export function resolveEffectivePermissions(input: PermissionInput): Set<string> {
  const extras = parsePermissionKeys(input.extraPermissions);
  // Extras join after `baseGrants` has applied the role's removals, which is why they can bring a
  // removed permission back.
  const held = expandPermissions([...baseGrants(input), ...extras]);
  // Revoking follows the expansion so that it also reaches permissions that were only implied.
  // Bundles come last, so they are worked out from what is left after revoking.
  return completeBundles(withoutPermissions(held, parsePermissionKeys(input.revokedPermissions)));
}

/**
 * For a standard role, the added permissions are expanded together with the role's own before the
 * removals apply, so a key that is both added and removed ends up removed.
 */
function baseGrants(input: PermissionInput): Set<string> {
  if (Array.isArray(input.customPermissions)) {
    return expandPermissions(parsePermissionKeys(input.customPermissions));
  }
  if (!isStandardRoleKey(input.roleKey)) return new Set();
  const role = [
    ...STANDARD_ROLE_PERMISSIONS[input.roleKey],
    ...parsePermissionKeys(input.roleAddedPermissions),
  ];
  return withoutPermissions(expandPermissions(role), parsePermissionKeys(input.roleRemovedPermissions));
}

/** Besides the standard role, memberships still have an older role code: "OWNER", "SUPER_ADMIN" or "STAFF". */
export function standardRoleForLegacyRole(legacyRole: unknown): StandardRoleKey {
  return legacyRole === "OWNER" || legacyRole === "SUPER_ADMIN" ? "owner" : "manager";
}

/**
 * The older codes hold less than the role keys: "cashier" becomes "STAFF", and
 * `standardRoleForLegacyRole` turns "STAFF" into "manager". The standard role therefore cannot be
 * recovered from the older code.
 */
export function legacyRoleForStandardRole(roleKey: string): "OWNER" | "STAFF" {
  return roleKey === "owner" ? "OWNER" : "STAFF";
}
