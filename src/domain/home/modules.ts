import type { PermissionKey } from "../access/permission-records";

type Gate = { anyOf: readonly PermissionKey[]; unless?: PermissionKey };

/** Who sees these parts of the home tab: users with any of the `anyOf` permissions, unless they have `unless`. */
export const HOME_MODULES = {
  revenue: { anyOf: ["dashboard.view"] },
  financeCards: { anyOf: ["dashboard.view"] },
  overdueDeposits: { anyOf: ["orders.view"] },
  // For staff whose job is to make pictures, not for users who can also edit products.
  studioWork: { anyOf: ["studio.create"], unless: "products.edit" },
} satisfies Record<string, Gate>;

export function showsHomeModule(name: keyof typeof HOME_MODULES, can: (key: PermissionKey) => boolean) {
  const { anyOf, unless }: Gate = HOME_MODULES[name];
  return !(unless && can(unless)) && anyOf.some(can);
}
