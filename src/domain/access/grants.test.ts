/*
 * Checks the permission rules on the real catalogue and the real standard roles, so a change to
 * either can fail a test here. The first tests look for duplicate or unknown keys and for reserved
 * keys outside the owner's role. The others pass small inputs through role resolution, bundles,
 * needs and role overrides, and compare the resulting keys.
 */
import { completeBundles, permissionNeeds, toGrantKeys, unmetNeeds } from "./grants";
import {
  collectUnknownPermissionKeys,
  OWNER_EXCLUSIVE_PERMISSIONS,
  PERMISSION_BUNDLES,
  PERMISSION_KEYS,
  permissionAction,
} from "./permissions";
import {
  businessRoleGrantInput,
  getStandardRolePermissions,
  resolveEffectivePermissions,
  STANDARD_ROLE_KEYS,
} from "./roles";

const bundle = PERMISSION_BUNDLES[0];
/**
 * The bundle's parts are taken from the catalogue, so the tests below hold when a report is added
 * to it.
 */
const parts = bundle.parts ?? [];

test("every relation of the catalogue names a known key, once", () => {
  // A key that occurs twice makes the set smaller than the list.
  expect(new Set(PERMISSION_KEYS).size).toBe(PERMISSION_KEYS.length);
  const grants = STANDARD_ROLE_KEYS.flatMap((role) => [...getStandardRolePermissions(role)]);
  expect(collectUnknownPermissionKeys([...grants, ...OWNER_EXCLUSIVE_PERMISSIONS])).toEqual([]);
});

test("only the owner holds what is reserved to the owner", () => {
  // One reserved key is enough to make a role a holder. The check also fails if the owner holds
  // none of them.
  const holders = STANDARD_ROLE_KEYS.filter((role) =>
    OWNER_EXCLUSIVE_PERMISSIONS.some((key) => getStandardRolePermissions(role).has(key)),
  );
  expect(holders).toEqual(["owner"]);
});

// Each row has a title, an input and the expected keys in alphabetical order. In the second row,
// "nonsense" and the number 7 are dropped, while `cheques.manage` brings `cheques.view` along
// through `implies`.
test.each([
  [
    "an own role replaces the standard role, even when empty",
    { customPermissions: [], roleKey: "owner" },
    [],
  ],
  [
    "an unknown role grants only the extras",
    { roleKey: "boss", extraPermissions: ["cheques.manage", "nonsense", 7] },
    ["cheques.manage", "cheques.view"],
  ],
  [
    "a revoked permission takes what implies it along",
    { customPermissions: ["cheques.manage", "expenses.view"], revokedPermissions: ["cheques.view"] },
    ["expenses.view"],
  ],
  [
    "a revoked bundle takes all its parts, and a lost part its bundle",
    { customPermissions: [bundle.key, "orders.view"], revokedPermissions: [bundle.key] },
    ["orders.view"],
  ],
  [
    "a key removed from the role comes back as an extra, unless revoked",
    {
      roleKey: "content_editor",
      roleRemovedPermissions: ["products.view", "studio.view", "chat.use", "mobile.access"],
      extraPermissions: ["chat.use", "cheques.view"],
      revokedPermissions: ["cheques.view"],
    },
    ["chat.use"],
  ],
])("%s", (_, input, held) => {
  // A set keeps the order of insertion, so the keys are sorted before they are compared.
  expect([...resolveEffectivePermissions(input)].sort()).toEqual(held);
});

test("a bundle is held exactly when all its parts are", () => {
  // The bundle's key does not count as proof of its parts: it is dropped first, and one part is
  // too few to earn it again.
  expect(completeBundles([bundle.key, parts[0]])).toEqual(new Set([parts[0]]));
  expect(completeBundles(parts)).toEqual(new Set([...parts, bundle.key]));
  expect(toGrantKeys([bundle.key, "nonsense"])).toEqual([...parts].sort());
});

test("needs are reported but not granted", () => {
  // `pos.return` has `orders.view` in `needs`, not in `implies`, so holding it alone leaves the
  // need open.
  expect(unmetNeeds(["pos.return"])).toEqual([{ key: "pos.return", missing: ["orders.view"] }]);
  expect(permissionNeeds("pos.return")).toEqual(["orders.view"]);
});

test("no override changes the owner, and a switched-off role changes nobody", () => {
  const override = { kind: "standard_override" as const, removedPermissions: ["orders.view"] };
  expect(businessRoleGrantInput("owner", { ...override, key: "owner" })).toEqual({});
  expect(businessRoleGrantInput("cashier", { ...override, key: "cashier", isActive: false })).toEqual({});
  // `toMatchObject` compares just this field and allows others in the result.
  expect(businessRoleGrantInput("cashier", { ...override, key: "cashier" })).toMatchObject({
    roleRemovedPermissions: ["orders.view"],
  });
});

test.each([
  ["inventory.confirm", "approve"],
  ["sales.view_amounts", "view"],
  ["chat.use", "edit"],
])("the action of %s follows from its ending: %s", (key, action) => {
  // Only the key is passed, without an `action`, so the ending alone decides. An ending like
  // `.use` gives "edit", which is why some records state "use" themselves.
  expect(permissionAction({ key })).toBe(action);
});
