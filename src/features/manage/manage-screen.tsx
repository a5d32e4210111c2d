/*
 * Shows the manage tab: one header above the list of the chosen section. `useManageSection`
 * supplies the section, and its value picks both the list and the route of the add button. The
 * search text and the filter switch live here, because the header changes them and the list reads
 * them. They are reset when the section changes. Two sections need more than these shared props,
 * and get it from small wrapper components below.
 */
import { useLocalSearchParams, useNavigation, useRouter } from "expo-router";
import ScanLine from "lucide-react-native/icons/scan-line";
import { type ReactNode, useState } from "react";
import { View } from "react-native";
import { useRouteAccess } from "@/core/access/permission-checks";
import { isCatalogMissingField } from "@/domain/catalog/missing-fields";
import { BankTerminalList } from "@/features/bank-terminals/list/bank-terminal-list";
import { BranchList } from "@/features/catalog/branches/branch-list";
import { CategoryList } from "@/features/catalog/categories/category-list";
import { ProductList } from "@/features/catalog/products/product-list";
import { PurchaseOrderList } from "@/features/inventory/documents-section";
import { useInventorySection } from "@/features/inventory/inventory-section";
import { InvoiceList } from "@/features/invoices/list/invoice-list";
import { CustomerList } from "@/features/parties/customer-list";
import { SupplierList } from "@/features/parties/suppliers/supplier-list";
import { usePrefetchStudioHome } from "@/features/studio/home/use-prefetch-studio-home";
import { MobileListHeader } from "@/ui/header/list-header";
import { MobileScreenHeaderActionButton } from "@/ui/header/screen-header";
import { Icon } from "@/ui/icon";
import { useTheme } from "@/ui/theme/use-theme";
import { MANAGE_ADD_ROUTES, type ManageSection } from "./manage-sections";
import { SectionSelect } from "./section-select";
import { useManageSection } from "./use-manage-section";

/**
 * What the header controls, passed alike to the list of each section.
 */
type ListProps = { searchQuery: string; showFilters: boolean };

/**
 * The compiler demands an entry for each section value, so a new section cannot be left without a
 * list. The entries are called as plain functions, not rendered as components, so they must not
 * use hooks themselves. Hooks belong in the components they return, as in `ProductSection`.
 */
const LISTS: Record<ManageSection["value"], (props: ListProps) => ReactNode> = {
  products: (props) => <ProductSection {...props} />,
  invoices: (props) => <InvoiceList {...props} />,
  "bank-terminals": (props) => <BankTerminalList {...props} />,
  categories: (props) => <CategoryList {...props} />,
  branches: (props) => <BranchList {...props} />,
  "inventory-documents": (props) => <InventorySection {...props} />,
  customers: (props) => <CustomerList {...props} />,
  suppliers: (props) => <SupplierList {...props} />,
};

export function ManagePage() {
  const router = useRouter();
  const { canOpen } = useRouteAccess();
  const { section, available, choose } = useManageSection();
  // Prefetch the studio's sample pictures here and not on the home tab, where the download would delay the first sale
  // on a slow connection.
  usePrefetchStudioHome();
  const [isSearchOpen, setIsSearchOpen] = useState(false);
  const [searchQuery, setSearchQuery] = useState("");
  const [showFilters, setShowFilters] = useState(false);

  // Resets the search during rendering and not in an effect: React then renders again at once,
  // before the new list could appear with the old query. Going from products with a search for
  // "tea" to customers, for example, starts with an empty search. Storing the new section ends the
  // repetition. The comparison is by identity, so `useManageSection` must return the same object
  // as long as the section is unchanged; a new object on each render would loop.
  const [lastSection, setLastSection] = useState(section);
  if (section !== lastSection) {
    setLastSection(section);
    setIsSearchOpen(false);
    setSearchQuery("");
    setShowFilters(false);
  }

  // `access` names the route for the permission check, and `href` is where the button leads.
  // Without access, the header gets no add handler.
  const add = MANAGE_ADD_ROUTES[section.value];
  const handleAddClick = () => router.push(add.href);
  const toggleFilters = () => setShowFilters(!showFilters);
  return (
    <View className="flex-1 bg-background">
      <MobileListHeader
        title={section.label}
        icon={section.icon}
        titleControl={<SectionSelect section={section} sections={available} onChange={choose} />}
        searchOpen={isSearchOpen}
        onSearchOpenChange={setIsSearchOpen}
        searchQuery={searchQuery}
        onSearchChange={setSearchQuery}
        filterActive={showFilters}
        onFilterPress={toggleFilters}
        onAddPress={canOpen(add.access) ? handleAddClick : undefined}
        addAccessibilityLabel={`افزودن به ${section.label}`}
        extraActions={<LocationScanButton section={section} />}
      />
      {LISTS[section.value]({ searchQuery, showFilters })}
    </View>
  );
}

/** Other screens can pass the `missing` parameter, to list only products that lack something, such as a picture. */
function ProductSection(props: ListProps) {
  // The parameter comes from the route and can be any text, so a value that is not a known field
  // is passed on as undefined.
  const { missing } = useLocalSearchParams<{ missing?: string }>();
  // Clearing the filter must change the route's parameter, since the list's filter is read from
  // there and no copy is kept in state.
  const navigation = useNavigation<{ setParams: (params: { missing: undefined }) => void }>();
  return (
    <ProductList
      {...props}
      missing={isCatalogMissingField(missing) ? missing : undefined}
      onClearMissing={() => navigation.setParams({ missing: undefined })}
    />
  );
}

/**
 * A component of its own, so that `useInventorySection` runs only while this section is shown. Its
 * result is spread last and wins over a prop of the same name.
 */
function InventorySection(props: ListProps) {
  return <PurchaseOrderList {...props} {...useInventorySection()} />;
}

/** Opens the scanner for labels of storage locations. Shown only in the sections for products and branches. */
function LocationScanButton({ section }: { section: ManageSection }) {
  const router = useRouter();
  const { colors } = useTheme();
  const { canOpen } = useRouteAccess();
  const hasLocations = section.value === "products" || section.value === "branches";
  // This return must stay below the hooks, because React needs them to run in the same order on
  // each render, also when the button is hidden.
  if (!hasLocations || !canOpen("inventory/location-scan")) return null;
  return (
    <MobileScreenHeaderActionButton
      accessibilityLabel="اسکن برچسب محل"
      hitSlop={2}
      onPress={() => router.push("/inventory/location-scan")}
      style={{ borderRadius: 12, backgroundColor: colors.surface2 }}
    >
      <Icon as={ScanLine} color="link" />
    </MobileScreenHeaderActionButton>
  );
}
