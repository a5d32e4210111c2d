/*
 * Answers questions about the permission records: which keys exist, which are bundles, which can
 * be assigned and what action each stands for. The key map and the derived lists are built from
 * `PERMISSIONS` once, when the module loads, and the functions only read them. For key lists of
 * unknown shape, `parsePermissionKeys` keeps the known keys and `collectUnknownPermissionKeys`
 * reports the others.
 */
import {
  PERMISSIONS,
  type Permission,
  type PermissionAction,
  type PermissionGroup,
  type PermissionKey,
} from "./permission-records";

export type { Permission, PermissionKey } from "./permission-records";

/**
 * Typed with `string` keys so that any text can be looked up, not only a `PermissionKey`.
 */
const recordsByKey = new Map<string, Permission>(PERMISSIONS.map((record) => [record.key, record]));

export const PERMISSION_KEYS = PERMISSIONS.map((record) => record.key);
/**
 * The filter can run above the declaration of `isBundlePermission` because function declarations
 * are hoisted; a `const` arrow function would fail at load.
 */
export const PERMISSION_BUNDLES = PERMISSIONS.filter(isBundlePermission);
/**
 * Tests the stored `action`, not `permissionAction`, so a report record without an explicit action
 * is left out.
 */
export const REPORT_PERMISSION_KEYS = PERMISSIONS.filter(
  (record) => record.group === "reports" && !isBundlePermission(record) && record.action === "view",
).map((record) => record.key);

export const PERMISSION_ACTION_TITLES: Record<PermissionAction, string> = {
  view: "مشاهده",
  create: "ثبت",
  edit: "ویرایش",
  delete: "حذف",
  approve: "تأیید",
  export: "خروجی",
  use: "استفاده",
  manage: "مدیریت",
};

/** Of the standard roles, only the owner's includes these permissions. */
export const OWNER_EXCLUSIVE_PERMISSIONS: PermissionKey[] = [
  "payments.terminals.use",
  "payments.terminals.reconcile",
  "payments.methods",
  "payments.terminals.manage",
  "tax.credentials",
  "website.scripts",
  "website.domain",
  "roles.manage",
  "audit.settings",
  "accounting.period.reopen",
  "accounting.settings",
];

export const VIEW_ENDINGS = [".view", ".view_cost", ".view_profit", ".view_amounts"];

const ACTION_BY_ENDING: [ending: string, action: PermissionAction][] = [
  ...VIEW_ENDINGS.map((ending): [string, PermissionAction] => [ending, "view"]),
  [".create", "create"],
  [".delete", "delete"],
  [".export", "export"],
  [".approve", "approve"],
  [".confirm", "approve"],
  [".post", "approve"],
  [".manage", "manage"],
];

export function isPermissionKey(value: unknown): value is PermissionKey {
  return typeof value === "string" && recordsByKey.has(value);
}

export function getPermission(key: string): Permission | undefined {
  return recordsByKey.get(key);
}

/**
 * An undefined record and an empty `parts` list both give false, so `isBundleKey` is false for an
 * unknown key.
 */
export function isBundlePermission(record: Permission | undefined): boolean {
  return Boolean(record?.parts?.length);
}

export function isBundleKey(key: string): boolean {
  return isBundlePermission(getPermission(key));
}

/**
 * A missing `assignable` counts as assignable; only an explicit false excludes the record.
 */
export function isAssignablePermission(record: Permission): boolean {
  return record.assignable !== false && record.status !== "deprecated" && !isBundlePermission(record);
}

export function getPermissionsByGroup(group: PermissionGroup): Permission[] {
  return PERMISSIONS.filter((record) => record.group === group);
}

/**
 * An explicit `action` wins, then the first matching ending, then "edit". Without an explicit
 * action, "inventory.confirm" gives "approve", while "payments.refund" matches no ending and gives
 * "edit".
 */
export function permissionAction(record: Pick<Permission, "action"> & { key: string }): PermissionAction {
  return record.action ?? ACTION_BY_ENDING.find(([ending]) => record.key.endsWith(ending))?.[1] ?? "edit";
}

export type PermissionSection = { title: string; permissions: Permission[] };

/**
 * Sections come in the order of their first listed record, and a section whose records are all
 * skipped does not appear.
 */
export function getPermissionSections(
  group: PermissionGroup,
  options: { includeUnassignable?: boolean } = {},
): PermissionSection[] {
  const sections = new Map<string, Permission[]>();
  for (const record of getPermissionsByGroup(group)) {
    if (isBundlePermission(record)) continue;
    if (!options.includeUnassignable && !isAssignablePermission(record)) continue;
    sections.set(record.section, [...(sections.get(record.section) ?? []), record]);
  }
  return [...sections].map(([title, permissions]) => ({ title, permissions }));
}

/**
 * Unknown entries are dropped without an error; order and duplicates stay.
 */
export function parsePermissionKeys(value: unknown): PermissionKey[] {
  return Array.isArray(value) ? value.filter(isPermissionKey) : [];
}

/** Returns the entries of a received key list that are not known permission keys, as texts for a log. */
export function collectUnknownPermissionKeys(value: unknown): string[] {
  if (value === null || value === undefined) return [];
  if (!Array.isArray(value)) return [`<non-array: ${JSON.stringify(value)}>`];
  return value
    .filter((entry) => !isPermissionKey(entry))
    .map((entry) => (typeof entry === "string" ? entry : `<non-string: ${JSON.stringify(entry)}>`));
}

/**
 * Compares the exact key and adds no implied permissions, so `granted` must already be resolved.
 */
export function hasPermission(granted: Iterable<string> | null | undefined, key: string): boolean {
  return granted ? new Set(granted).has(key) : false;
}
