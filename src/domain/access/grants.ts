import type { Permission, PermissionKey } from "./permission-records";
import {
  getPermission,
  isBundleKey,
  isPermissionKey,
  PERMISSION_BUNDLES,
  PERMISSION_KEYS,
  VIEW_ENDINGS,
} from "./permissions";

type Keys = Iterable<string>;

/** Returns the keys and all keys reachable from them through `next`. Visits each key once, as there may be cycles. */
function walk(keys: Keys, next: (record: Permission) => PermissionKey[]): Set<string> {
  const visited = new Set<string>();
  const waiting = [...keys];
  for (let key = waiting.pop(); key !== undefined; key = waiting.pop()) {
    if (visited.has(key)) continue;
    visited.add(key);
    const record = getPermission(key);
    if (record) waiting.push(...next(record));
  }
  return visited;
}

const granted = ({ implies = [], parts = [] }: Permission) => [...implies, ...parts];

export const expandPermissions = (keys: Keys): Set<string> => walk(keys, granted);

export const permissionClosure = (key: string): Set<string> => expandPermissions([key]);

export const permissionWithNeeds = (key: string): Set<string> =>
  walk([key], (record) => [...granted(record), ...(record.needs ?? [])]);

/** Returns the permissions that `key` needs, directly or indirectly, but does not grant. */
export function permissionNeeds(key: string): PermissionKey[] {
  const held = permissionClosure(key);
  const wanted = permissionWithNeeds(key);
  return PERMISSION_KEYS.filter((other) => wanted.has(other) && !held.has(other) && !isBundleKey(other));
}

/** Returns the held permissions that cannot work yet, each with those of its `needs` that are not held. */
export function unmetNeeds(keys: Keys): { key: PermissionKey; missing: PermissionKey[] }[] {
  const held = new Set(keys);
  return PERMISSION_KEYS.filter((key) => held.has(key) && !isBundleKey(key))
    .map((key) => ({ key, missing: (getPermission(key)?.needs ?? []).filter((need) => !held.has(need)) }))
    .filter(({ missing }) => missing.length > 0);
}

/** Drops the bundles from the keys, then adds every bundle whose parts are all among them. */
export function completeBundles(keys: Keys): Set<string> {
  const complete = new Set([...keys].filter((key) => !isBundleKey(key)));
  for (let before = -1; before !== complete.size; ) {
    before = complete.size;
    for (const { key, parts } of PERMISSION_BUNDLES) {
      if (parts?.every((part) => complete.has(part))) complete.add(key);
    }
  }
  return complete;
}

/** Returns the keys sorted, with bundles replaced by their parts and unknown keys dropped. */
export function toGrantKeys(keys: Iterable<unknown>): PermissionKey[] {
  const reached = walk([...keys].filter(isPermissionKey), (record) => record.parts ?? []);
  return [...reached].filter((key): key is PermissionKey => !isBundleKey(key)).sort();
}

/** Returns `held` without the removed permissions and without those that would grant one of them again. */
export function withoutPermissions(held: Set<string>, removed: Iterable<unknown>): Set<string> {
  const gone = toGrantKeys(removed);
  if (gone.length === 0) return held;
  return new Set([...held].filter((key) => !gone.some((lost) => permissionClosure(key).has(lost))));
}

export function isReadOnlyPermission(key: string): boolean {
  const parts = getPermission(key)?.parts;
  if (parts) return parts.every(isReadOnlyPermission);
  return (
    [...VIEW_ENDINGS, ".export"].some((ending) => key.endsWith(ending)) ||
    key.startsWith("reports.") ||
    key === "pos.shift_reports" ||
    key === "mobile.access"
  );
}

export const restrictToReadOnly = (keys: Keys): Set<string> =>
  completeBundles([...keys].filter(isReadOnlyPermission));
