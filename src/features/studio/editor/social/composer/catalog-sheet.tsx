import { useState } from "react";
import { ActivityIndicator } from "react-native";
import { AlertLine } from "@/ui/alert-line";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { useTheme } from "@/ui/theme/use-theme";
import { CatalogList, CatalogRow } from "../../../catalog-list";
import { StudioSheet } from "../../../studio-sheet";
import { useStudioCatalogSearch } from "../../../use-catalog-search";

type CatalogSheetProps = {
  visible: boolean;
  onClose: () => void;
  title: string;
  searchLabel: string;
  rowLabel?: (name: string) => string;
  /** `search` is shown if no product matches the search, `catalog` if the shop has no products. */
  emptyTexts: { search: string; catalog: string };
  /** True while the chosen product is loading. */
  isBusy: boolean;
  message: string;
  onPick: (productId: number) => void;
};

/** Lets the user pick a product from the catalog. The caller closes the sheet once the product has loaded. */
export const CatalogSheet = ({ visible, onClose, title, ...choice }: CatalogSheetProps) => (
  <StudioSheet visible={visible} onClose={onClose} title={title} isTall>
    <ProductChoice {...choice} />
  </StudioSheet>
);

type ProductChoiceProps = Omit<CatalogSheetProps, "visible" | "onClose" | "title">;

function ProductChoice({
  searchLabel,
  rowLabel = (name) => name,
  emptyTexts,
  isBusy,
  message,
  onPick,
}: ProductChoiceProps) {
  const { colors } = useTheme();
  const [search, setSearch] = useState("");
  const products = useStudioCatalogSearch(search);
  return (
    <>
      <SheetInput
        accessibilityLabel={searchLabel}
        placeholder="نام محصول"
        value={search}
        onChangeText={setSearch}
        returnKeyType="search"
      />
      {isBusy ? <ActivityIndicator color={colors.accent} /> : null}
      <CatalogList
        products={products}
        emptyText={products.isNarrowed ? emptyTexts.search : emptyTexts.catalog}
      >
        {(product) => (
          <CatalogRow
            key={product.id}
            product={product}
            label={rowLabel(product.name)}
            noPhotoText="بدون تصویر"
            disabled={isBusy}
            onPress={() => onPick(product.id)}
          />
        )}
      </CatalogList>
      {message ? <AlertLine text={message} /> : null}
    </>
  );
}
