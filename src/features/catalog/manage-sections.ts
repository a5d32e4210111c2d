/*
 * Defines the kinds of records that the manage tab can show, and finds the one that a stored value
 * refers to. The list is the single source: its order is the order of the select, and the
 * `ManageSection` type is derived from it. Stored values go through `findManageSection`, which
 * also understands renamed ones.
 */
import Archive from "lucide-react-native/icons/archive";
import BriefcaseBusiness from "lucide-react-native/icons/briefcase-business";
import Building2 from "lucide-react-native/icons/building-2";
import Folder from "lucide-react-native/icons/folder";
import Package from "lucide-react-native/icons/package";
import Receipt from "lucide-react-native/icons/receipt";
import Users from "lucide-react-native/icons/users";
import type { PermissionKey } from "@/domain/access/permission-records";
import type { IconComponent } from "@/ui/icon";

/** Where the phone remembers the section; the home tab writes it too before it opens this one. */
export const MANAGE_SECTION_KEY = "manage_selected_type";

/**
 * Only checks the entries, through `satisfies`; their literal types stay intact for
 * `ManageSection`.
 */
type Section = {
  value: string;
  label: string;
  icon: IconComponent;
  /**
   * Need not be unique: products and categories share `products.view`.
   */
  permission: PermissionKey;
  /** The route that adds a record, and the name under which the access rules know it. */
  addHref: `/${string}`;
  /**
   * Cannot be derived from `addHref`: "/product" is known as "product/index", but "/category" as
   * plain "category".
   */
  addRoute: string;
};

/** In the order of the select. */
export const MANAGE_SECTIONS = [
  {
    value: "products",
    label: "محصولات",
    icon: Package,
    permission: "products.view",
    addHref: "/product",
    addRoute: "product/index",
  },
  {
    value: "invoices",
    label: "فاکتورها",
    icon: Receipt,
    permission: "orders.view",
    addHref: "/invoice",
    addRoute: "invoice/index",
  },
  {
    value: "bank-terminals",
    label: "کارتخوان‌ها",
    icon: Receipt,
    permission: "payments.terminals.manage",
    addHref: "/bank-terminals/edit",
    addRoute: "bank-terminals/edit",
  },
  {
    value: "categories",
    label: "دسته‌بندی‌ها",
    icon: Folder,
    permission: "products.view",
    addHref: "/category",
    addRoute: "category",
  },
  {
    value: "branches",
    label: "شعب",
    icon: Building2,
    permission: "settings.branches",
    addHref: "/branch",
    addRoute: "branch",
  },
  {
    value: "customers",
    label: "مشتریان",
    icon: Users,
    permission: "customers.view",
    addHref: "/customer",
    addRoute: "customer/index",
  },
  {
    value: "inventory-documents",
    label: "انبارداری",
    icon: Archive,
    permission: "inventory.view",
    addHref: "/inventory-document",
    addRoute: "inventory-document/index",
  },
  {
    value: "suppliers",
    label: "تامین‌کنندگان",
    icon: BriefcaseBusiness,
    permission: "suppliers.view",
    addHref: "/supplier",
    addRoute: "supplier/index",
  },
] as const satisfies readonly Section[];

/**
 * A union of the literal entries, so a section added to the list is part of the type without
 * further work.
 */
export type ManageSection = (typeof MANAGE_SECTIONS)[number];

/** Values that older versions stored. */
const SECTION_ALIASES = new Map([["purchase-orders", "inventory-documents"]]);

/**
 * Returns undefined for a missing or unknown value, so the caller has to choose a fallback.
 */
export function findManageSection(value: string | null | undefined): ManageSection | undefined {
  // Replaces a renamed value and keeps others as they are: "purchase-orders" becomes
  // "inventory-documents", "products" stays. Null and undefined have no alias and then match no
  // section.
  const current = SECTION_ALIASES.get(value ?? "") ?? value;
  return MANAGE_SECTIONS.find((section) => section.value === current);
}
