import Archive from "lucide-react-native/icons/archive";
import BriefcaseBusiness from "lucide-react-native/icons/briefcase-business";
import Building2 from "lucide-react-native/icons/building-2";
import Folder from "lucide-react-native/icons/folder";
import Package from "lucide-react-native/icons/package";
import Receipt from "lucide-react-native/icons/receipt";
import Users from "lucide-react-native/icons/users";
import type { PermissionKey } from "@/domain/access/permission-records";
import type { IconComponent } from "@/ui/icon";

/** The storage key of the last chosen section. The home tab's shortcuts also set it before they open the manage tab. */
export const MANAGE_SECTION_KEY = "manage_selected_type";

/** For each section, the route that adds a record, and that route's name in the access rules. */
export const MANAGE_ADD_ROUTES = {
  products: { href: "/product", access: "product/index" },
  invoices: { href: "/invoice", access: "invoice/index" },
  "bank-terminals": { href: "/bank-terminals/edit", access: "bank-terminals/edit" },
  categories: { href: "/category", access: "category" },
  branches: { href: "/branch", access: "branch" },
  customers: { href: "/customer", access: "customer/index" },
  "inventory-documents": { href: "/inventory-document", access: "inventory-document/index" },
  suppliers: { href: "/supplier", access: "supplier/index" },
} as const;

export type ManageSection = {
  value: keyof typeof MANAGE_ADD_ROUTES;
  label: string;
  icon: IconComponent;
  permission: PermissionKey;
};

/** In the order of the section menu. */
export const MANAGE_SECTIONS: readonly ManageSection[] = [
  { value: "products", label: "محصولات", icon: Package, permission: "products.view" },
  { value: "invoices", label: "فاکتورها", icon: Receipt, permission: "orders.view" },
  { value: "bank-terminals", label: "کارتخوان‌ها", icon: Receipt, permission: "payments.terminals.manage" },
  { value: "categories", label: "دسته‌بندی‌ها", icon: Folder, permission: "products.view" },
  { value: "branches", label: "شعب", icon: Building2, permission: "settings.branches" },
  { value: "customers", label: "مشتریان", icon: Users, permission: "customers.view" },
  { value: "inventory-documents", label: "انبارداری", icon: Archive, permission: "inventory.view" },
  { value: "suppliers", label: "تامین‌کنندگان", icon: BriefcaseBusiness, permission: "suppliers.view" },
];

/** Section names that older versions of the app stored, with their current names. */
const MANAGE_SECTION_ALIASES = new Map([["purchase-orders", "inventory-documents"]]);

const resolveManagementValue = (value: string) => MANAGE_SECTION_ALIASES.get(value) ?? value;

export function findManageSection(value: string | null | undefined): ManageSection | undefined {
  return MANAGE_SECTIONS.find((section) => section.value === resolveManagementValue(value ?? ""));
}
