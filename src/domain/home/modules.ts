import type { PermissionKey } from "../access/permission-records";

type Gate = { anyOf: readonly PermissionKey[]; unless?: PermissionKey };

/** The parts of the home tab that not everyone sees. */
export const HOME_MODULES = {
  revenue: { anyOf: ["dashboard.view"] },
  financeCards: { anyOf: ["dashboard.view"] },
  overdueDeposits: { anyOf: ["orders.view"] },
  // Hidden from users who can edit products: they have better ways to reach the same work.
  studioWork: { anyOf: ["studio.create"], unless: "products.edit" },
} satisfies Record<string, Gate>;

export function showsHomeModule(name: keyof typeof HOME_MODULES, can: (key: PermissionKey) => boolean) {
  const { anyOf, unless }: Gate = HOME_MODULES[name];
  return !(unless && can(unless)) && anyOf.some(can);
}
