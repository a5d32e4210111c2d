/*
 * Ties each type of record in a card to its screen and to the permission needed to delete it. The
 * route pattern serves access checks, and `entityPath` builds the address to navigate to, so a
 * changed route has to be updated in both maps.
 */
import type { PermissionKey } from "@/domain/access/permissions";
import type { CardEntityType } from "@/domain/assistant/card-data";

/** The route of each record's screen, spelled as in `core/access/route-access.ts`. */
export const ENTITY_SCREEN_ROUTE = {
  product: "product/[productId]/index",
  category: "category/[categoryId]",
  unit: "unit/[unitId]",
  currency: "currency/[currencyId]",
  order: "orders/[orderId]/index",
  customer: "customer/[customerId]/index",
} as const satisfies Record<CardEntityType, string>;

/** Orders have no entry, because they cannot be deleted. */
export const ENTITY_DELETE_PERMISSION: Readonly<Partial<Record<CardEntityType, PermissionKey>>> = {
  product: "products.delete",
  category: "products.delete",
  unit: "products.delete",
  currency: "settings.currencies",
  customer: "customers.delete",
};

/**
 * The segment can differ from the type's name: order 7 opens at `/orders/7`.
 */
const SCREEN_PATH: Readonly<Record<CardEntityType, string>> = {
  product: "product",
  category: "category",
  unit: "unit",
  currency: "currency",
  order: "orders",
  customer: "customer",
};

export const entityPath = (entityType: CardEntityType, id: number) =>
  `/${SCREEN_PATH[entityType]}/${id}` as const;
