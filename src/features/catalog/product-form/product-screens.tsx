import { useQueryClient } from "@tanstack/react-query";
import { useLocalSearchParams, useRouter } from "expo-router";
import MapPin from "lucide-react-native/icons/map-pin";
import PackageX from "lucide-react-native/icons/package-x";
import Tag from "lucide-react-native/icons/tag";
import { useState } from "react";
import { ActivityIndicator, View } from "react-native";
import { usePermissions, useRouteAccess } from "@/core/access/permission-checks";
import { getUserFacingErrorMessage } from "@/core/errors";
import { refreshed } from "@/core/refreshed";
import { useBusinessId } from "@/core/session/business-store";
import type { NormalizedProduct } from "@/domain/catalog/product-record";
import { lowStockKeys } from "@/features/inventory/query-keys";
import { useMoneyReadiness } from "@/money/currency-settings";
import { usePriceFormatter } from "@/money/price-formatter";
import { showSavedProduct, useProduct } from "@/records/products/api";
import { posProductKeys } from "@/records/products/sale-catalogue-keys";
import { FormPageHeader } from "@/ui/form/form-page-header";
import { RecordToEdit } from "@/ui/form/record-to-edit";
import { MobileScreenHeaderActionButton, MobileScreenHeaderCloseAction } from "@/ui/header/screen-header";
import { Icon } from "@/ui/icon";
import { EmptyState } from "@/ui/list/empty-state";
import { ErrorState } from "@/ui/list/error-state";
import { ListLoading } from "@/ui/list/list-states";
import { useTheme } from "@/ui/theme/use-theme";
import { Toast } from "@/ui/toast";
import { useSafeBack } from "@/ui/use-safe-back";
import { useProductLabelPrint } from "../labels/use-label-print";
import { ProductAccessSummary } from "./access-summary";
import { ProductCreation } from "./create-save";
import { ProductEditing } from "./edit-save";
import { useProductFieldAccess } from "./field-access";
import { buildInitialData } from "./initial-data";
import { ProductForm } from "./product-form";
import type { ProductSavePayload } from "./save-payload";
import { useProductSaveRequests } from "./save-requests";

function useProductListsRefresh() {
  const client = useQueryClient();
  return (productId: number, isNew = false) => {
    void client.invalidateQueries({ queryKey: lowStockKeys.all });
    return refreshed([showSavedProduct(client, productId, isNew)]);
  };
}

/** The key resets the form on a business switch, as a new product belongs to the business in which it was started. */
export function CreateProduct() {
  return <NewProduct key={useBusinessId()} />;
}

function NewProduct() {
  const { barcode } = useLocalSearchParams<{ barcode?: string }>();
  const requests = useProductSaveRequests();
  const refreshLists = useProductListsRefresh();
  const fieldAccess = useProductFieldAccess();
  const [creation] = useState(() => new ProductCreation());

  const save = async (payload: ProductSavePayload, giveUpDraft: () => Promise<void>) => {
    const createProduct: typeof requests.createProduct = async (input) => {
      await giveUpDraft();
      return requests.createProduct(input);
    };
    await refreshLists(await creation.save(payload, { ...requests, createProduct }), true);
  };
  return <ProductForm seedBarcode={barcode} fieldAccess={fieldAccess} onSave={save} />;
}

export function EditProduct() {
  const { productId } = useLocalSearchParams<{ productId: string }>();
  const query = useProduct(Number.parseInt(productId, 10) || null);
  const money = useMoneyReadiness();
  return (
    <RecordToEdit query={query} title="محصول" closeLabel="بستن فرم محصول" failedTitle="محصول بارگذاری نشد">
      {(product) =>
        product && money.ready ? (
          <ProductEditor product={product} latest={query.data ?? product} />
        ) : (
          <NoForm isMissing={!product} money={money} />
        )
      }
    </RecordToEdit>
  );
}

type NoFormProps = { isMissing: boolean; money: ReturnType<typeof useMoneyReadiness> };

/** Shown instead of the form until it can be filled, because saving an empty form would overwrite the product. */
function NoForm({ isMissing, money }: NoFormProps) {
  const close = useSafeBack();
  return (
    <View className="flex-1 bg-background">
      <FormPageHeader
        title="محصول"
        secondaryAction={
          <MobileScreenHeaderCloseAction accessibilityLabel="بستن فرم محصول" iconSize={18} onPress={close} />
        }
      />
      {isMissing ? (
        <EmptyState
          icon={PackageX}
          title="این محصول پیدا نشد"
          message="شاید حذف شده باشد."
          actionLabel="بازگشت"
          onAction={close}
        />
      ) : money.failed ? (
        <ErrorState title="واحد پول کسب‌وکار دریافت نشد" onRetry={money.retry} />
      ) : (
        <ListLoading text="در حال بارگذاری..." />
      )}
    </View>
  );
}

type ProductEditorProps = {
  /** The record that the form is filled with. It does not change when `latest` does. */
  product: NormalizedProduct;
  latest: NormalizedProduct;
};

function ProductEditor({ product, latest }: ProductEditorProps) {
  const { can, unknown } = usePermissions();
  const fieldAccess = useProductFieldAccess();
  const client = useQueryClient();
  const requests = useProductSaveRequests();
  const refreshLists = useProductListsRefresh();
  const { businessCurrencyCode } = usePriceFormatter();
  const [{ initialData, editing }] = useState(() => {
    const data = buildInitialData(product, businessCurrencyCode);
    return {
      initialData: data,
      editing: new ProductEditing({ product, initialData: data, businessCurrencyCode }),
    };
  });
  const access = unknown || can("products.edit") ? "full" : can("products.content") ? "content" : "view";
  const mayChangeFigures = Object.values(fieldAccess).includes(true);
  const canSeeStock = unknown || can("inventory.view");

  const save = async (payload: ProductSavePayload) => {
    const saving =
      access === "full" ? editing.save(payload, requests) : editing.saveContent(payload, requests);
    // Refetch the sale screen's products even after a failure, because some of the changes may have been saved.
    await saving.finally(() => void client.invalidateQueries({ queryKey: posProductKeys.all }));
    await refreshLists(product.id);
    Toast.show({ type: "success", text1: "موفق", text2: "محصول با موفقیت ویرایش شد" });
  };

  return (
    <ProductForm
      initialData={initialData}
      access={access}
      fieldAccess={fieldAccess}
      canSeeStock={canSeeStock}
      onSave={save}
      summary={
        access !== "full" && mayChangeFigures ? (
          <ProductAccessSummary
            product={latest}
            fieldAccess={fieldAccess}
            canSeeStock={can("inventory.view") || fieldAccess.stock || fieldAccess.limits}
          />
        ) : undefined
      }
      extraAction={(hasChanges) => (
        <ProductActions
          product={latest}
          mayPrint={unknown || can("products.labels")}
          hasChanges={hasChanges}
        />
      )}
    />
  );
}

type ProductActionsProps = { product: NormalizedProduct; mayPrint: boolean; hasChanges: boolean };

function ProductActions({ product, mayPrint, hasChanges }: ProductActionsProps) {
  const router = useRouter();
  const { colors } = useTheme();
  const { canOpen } = useRouteAccess();
  const { printProducts, isPrinting } = useProductLabelPrint();

  const print = async () => {
    if (hasChanges) {
      Toast.show({ type: "info", text1: "اول محصول را ذخیره کنید، بعد برچسب چاپ کنید." });
      return;
    }
    try {
      const { labelCount, buildIssues, issues } = await printProducts([product]);
      const missing = buildIssues.length + issues.length;
      if (labelCount === 0) {
        Toast.show({ type: "error", text1: buildIssues[0]?.message ?? "برچسبی ساخته نشد." });
      } else if (missing > 0) {
        const text1 = `${labelCount} برچسب آماده شد، ${missing} مورد چاپ نشد.`;
        Toast.show({ type: "warning", text1 });
      } else {
        Toast.show({ type: "success", text1: `${labelCount} برچسب آماده شد.` });
      }
    } catch (error) {
      Toast.show({ type: "error", text1: getUserFacingErrorMessage(error, "خطا در ساخت فایل برچسب") });
    }
  };

  return (
    <>
      {canOpen("product/[productId]/locations") ? (
        <MobileScreenHeaderActionButton
          accessibilityLabel="محل کالا"
          hitSlop={2}
          onPress={() => router.push(`/product/${product.id}/locations`)}
        >
          <Icon as={MapPin} />
        </MobileScreenHeaderActionButton>
      ) : null}
      {mayPrint ? (
        <MobileScreenHeaderActionButton
          accessibilityLabel="چاپ برچسب کالا"
          hitSlop={2}
          disabled={isPrinting}
          onPress={print}
        >
          {isPrinting ? <ActivityIndicator size="small" color={colors.accent} /> : <Icon as={Tag} />}
        </MobileScreenHeaderActionButton>
      ) : null}
    </>
  );
}
