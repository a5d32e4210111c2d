/*
 * Loads the record named by the route and hands it to the document form. The checks run in a fixed
 * order: invalid id, failed query, copy not yet fetched, no record, and a record of the wrong type
 * or status. The form is mounted only after all of them pass, so it can rely on a valid id and
 * complete initial data. Saving sends the form's receipt together with that id.
 */
import { useLocalSearchParams } from "expo-router";
import CircleAlert from "lucide-react-native/icons/circle-alert";
import { useMemo } from "react";
import { ActivityIndicator, View } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import { AppButton } from "@/ui/app-button";
import { EmptyState } from "@/ui/list/empty-state";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { useSafeBack } from "@/ui/use-safe-back";
import { useInventoryDocument, useUpdateInventoryDocument } from "../older/api";
import { documentIdOf } from "../older/document-id";
import { useVariantAttributes } from "../variant-lookup";
import { InventoryDocumentForm } from "./inventory-document-form";
import { initialDataOf } from "./receipt-to-edit";

/** Edits a goods receipt that is still a draft. For any other document, shows that it cannot be edited. */
export function EditInventoryDocumentPage() {
  const { colors, isDark } = useTheme();
  const { documentId } = useLocalSearchParams<{ documentId: string }>();
  const id = documentIdOf(documentId);
  const query = useInventoryDocument(id);
  const update = useUpdateInventoryDocument();
  const back = useSafeBack("/inventory-document");
  const document = query.data;
  // Gets an empty list until the document has loaded, because the hook has to run on every render,
  // including those that return early below.
  const attributes = useVariantAttributes(document?.items?.map(({ variant }) => variant) ?? []);
  // Keeps the same object between renders until the document or the attributes change, so an
  // unrelated render does not give the form new initial data.
  const initialData = useMemo(
    () => (document ? initialDataOf(document, attributes) : undefined),
    [document, attributes],
  );

  // Early returns start only here, after the last hook, because React needs the same hooks to run
  // in the same order on every render.
  if (id === null) return <Notice title="شناسه سند نامعتبر است" />;
  // Comes before any look at `document`, because a query whose refetch failed can still hold
  // earlier data.
  if (query.isError) {
    return (
      <Notice
        title="خطا در بارگذاری سند"
        message={getUserFacingErrorMessage(query.error)}
        onBack={back}
        onRetry={() => void query.refetch()}
      />
    );
  }
  // Wait for the service's latest copy, so that the form is not filled from a cached one.
  if (!query.isFetchedAfterMount) {
    return (
      <View className="flex-1 items-center justify-center gap-4 bg-background">
        <ActivityIndicator size="large" color={isDark ? colors.link : colors.accent} />
        <Text className="text-muted-foreground">در حال بارگذاری...</Text>
      </View>
    );
  }
  if (!document || !initialData) return <Notice title="سند مورد نظر پیدا نشد" onBack={back} />;
  // Both conditions must hold for editing: a draft of another type is turned away just like a
  // goods receipt that has left the DRAFT status.
  if (document.type !== "GOODS_RECEIPT" || document.status !== "DRAFT") {
    return (
      <Notice
        title="این سند ویرایش نمی‌شود"
        message="اسناد قدیم انبار فقط برای مشاهده‌اند؛ تغییر موجودی را با «سند انبار جدید» ثبت کنید."
        onBack={back}
      />
    );
  }
  // `filled` carries the record's values from the start of the edit; if the form passes none, an
  // empty object is sent in its place.
  return (
    <InventoryDocumentForm
      mode="edit"
      initialData={initialData}
      onSave={(receipt, filled) => update.mutateAsync({ ...receipt, id, filled: filled ?? {} })}
      isSaving={update.isPending}
      isLoading={query.isLoading}
    />
  );
}

type NoticeProps = { title: string; message?: string; onBack?: () => void; onRetry?: () => void };

/**
 * The handlers decide what appears: each button needs its own, and `onRetry` also switches the
 * tone to danger. The notice for an invalid id passes neither and so has no buttons.
 */
function Notice({ title, message, onBack, onRetry }: NoticeProps) {
  return (
    <View className="flex-1 justify-center bg-background">
      <EmptyState icon={CircleAlert} tone={onRetry ? "danger" : "plain"} title={title} message={message}>
        <View className="mt-3 flex-row-reverse gap-2.5">
          {onBack ? <AppButton variant="secondary" label="بازگشت" onPress={onBack} className="px-6" /> : null}
          {onRetry ? (
            <AppButton variant="outline" label="تلاش مجدد" onPress={onRetry} className="px-6" />
          ) : null}
        </View>
      </EmptyState>
    </View>
  );
}
