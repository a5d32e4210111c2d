import { useState } from "react";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { CatalogList, CatalogRow } from "../../catalog-list";
import type { StudioCatalogProduct } from "../../catalog-products";
import { StudioSheet } from "../../studio-sheet";
import { useStudioCatalogSearch } from "../../use-catalog-search";

type StudioProductPickSheetProps = {
  visible: boolean;
  onClose: () => void;
  /** The sheet stays open after this call until the parent closes it. */
  onPick: (product: StudioCatalogProduct) => void;
  /** The product that the picture is being added to; null if none. */
  busyProductId: number | null;
};

/** Lets the user choose the product that a finished picture is added to, as one of its photos. */
export function StudioProductPickSheet({
  visible,
  onClose,
  onPick,
  busyProductId,
}: StudioProductPickSheetProps) {
  const [search, setSearch] = useState("");
  const products = useStudioCatalogSearch(search, visible);
  return (
    <StudioSheet visible={visible} onClose={onClose} title="افزودن به عکس‌های محصول" isTall>
      <SheetInput
        accessibilityLabel="جستجوی محصول"
        placeholder="نام، کد یا بارکد محصول"
        value={search}
        onChangeText={setSearch}
        returnKeyType="search"
        style={SEARCH}
      />
      <CatalogList
        products={products}
        emptyText={products.isNarrowed ? "محصولی با این نام پیدا نشد." : "هنوز محصولی ثبت نشده است."}
      >
        {(product) => (
          <CatalogRow
            key={product.id}
            product={product}
            label={`افزودن به ${product.name}`}
            noPhotoText="بدون عکس؛ این تصویر عکس اصلی می‌شود"
            disabled={busyProductId !== null}
            isBusy={busyProductId === product.id}
            onPress={() => onPick(product)}
          />
        )}
      </CatalogList>
    </StudioSheet>
  );
}

const SEARCH = { minHeight: 46 };
