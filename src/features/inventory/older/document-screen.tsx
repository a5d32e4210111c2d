/*
 * Shows one stock document, chosen by the route parameter, with its header data, lines and totals.
 * The parameter becomes an id, the id drives the query, and the loaded document goes to `Details`.
 * A draft goods receipt also gets buttons to edit and confirm it. Confirming takes two steps: the
 * button opens the dialog, and accepting the dialog starts the mutation.
 */
import { Stack, useLocalSearchParams, useRouter } from "expo-router";
import CheckCheck from "lucide-react-native/icons/check-check";
import CircleMinus from "lucide-react-native/icons/circle-minus";
import CirclePlus from "lucide-react-native/icons/circle-plus";
import Inbox from "lucide-react-native/icons/inbox";
import Package from "lucide-react-native/icons/package";
import PenLine from "lucide-react-native/icons/pen-line";
import SlidersHorizontal from "lucide-react-native/icons/sliders-horizontal";
import Trash2 from "lucide-react-native/icons/trash-2";
import { useState } from "react";
import { View } from "react-native";
import { usePermissions } from "@/core/access/permission-checks";
import {
  INVENTORY_DOCUMENT_STATUS_LABELS,
  INVENTORY_DOCUMENT_TYPE_LABELS,
  type InventoryDocumentType,
} from "@/domain/inventory/document-labels";
import { faNumber } from "@/domain/text/fa-number";
import { usePriceFormatter } from "@/money/price-formatter";
import { AppButton } from "@/ui/app-button";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { withImpact } from "@/ui/haptic";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { useSafeBack } from "@/ui/use-safe-back";
import { DocumentCard, DocumentFrame, StatusPill } from "../document-frame";
import { InfoRow } from "../info-row";
import { dayText, momentText, NONE } from "../numbers";
import { useVariantAttributes } from "../variant-lookup";
import { useConfirmInventoryDocument, useInventoryDocument } from "./api";
import { documentIdOf } from "./document-id";
import { DocumentLineCard } from "./document-line-card";
import { documentTotals } from "./line-total";
import type { InventoryDocument } from "./records";

/** A goods receipt, or a document from before stock documents existed. Only draft receipts can be changed. */
export function InventoryDocumentDetailsPage() {
  const router = useRouter();
  const back = useSafeBack("/inventory-document");
  const { documentId } = useLocalSearchParams<{ documentId: string }>();
  // Null for a parameter such as "abc", "0" or "-3", and for a repeated parameter, which arrives
  // as an array.
  const id = documentIdOf(documentId);
  // Called even when the id is null, because React needs the same hooks in the same order on each
  // render. The return for an invalid id must therefore stay below the hooks.
  const query = useInventoryDocument(id);
  const confirm = useConfirmInventoryDocument();
  // While `unknown` is true, the confirm button is shown as if the user had the permission. The
  // edit button tests the same condition to choose its width, filling the row when it stands
  // alone, so change both tests together.
  const { unknown, can } = usePermissions();
  // Whether the confirmation dialog is open. Pressing the confirm button sets just this and
  // changes nothing in the document.
  const [asks, setAsks] = useState(false);
  const document = query.data;
  // False until the document has loaded, and for old drafts of other types, which get no buttons.
  // TypeScript also uses this constant to know that `document` is defined where the edit button
  // reads its id.
  const isDraftReceipt = document?.status === "DRAFT" && document.type === "GOODS_RECEIPT";

  if (id === null) {
    return (
      <View className="flex-1 items-center justify-center bg-background">
        <Text>شناسه سند نامعتبر است</Text>
      </View>
    );
  }
  // From here on the id is a number, so the title and the dialog use it without waiting for the
  // query. `Details` is drawn once there is a document.
  return (
    <>
      <Stack.Screen options={{ title: "جزئیات سند انبار" }} />
      <DocumentFrame
        title={`سند انبار #${faNumber(id)}`}
        onBack={back}
        query={query}
        failedTitle="خطا در دریافت سند"
        actions={
          isDraftReceipt ? (
            <>
              <AppButton
                variant="secondary"
                size="lg"
                icon={PenLine}
                label="ویرایش"
                accessibilityLabel="ویرایش پیش‌نویس"
                onPress={withImpact(() => router.push(`/inventory-document/${document.id}/edit`))}
                className={unknown || can("inventory.confirm") ? undefined : "flex-1"}
              />
              {unknown || can("inventory.confirm") ? (
                <AppButton
                  size="lg"
                  icon={CheckCheck}
                  label="تایید سند"
                  loading={confirm.isPending}
                  onPress={withImpact(() => setAsks(true))}
                  className="flex-1"
                />
              ) : null}
            </>
          ) : null
        }
      >
        {document ? <Details document={document} /> : null}
      </DocumentFrame>
      <ConfirmDialog
        open={asks}
        onOpenChange={setAsks}
        title="تایید سند انبار"
        description="با تایید سند، موجودی انبار بروزرسانی می‌شود و این عملیات قابل ویرایش نخواهد بود. آیا تایید شود؟"
        confirmLabel="تایید سند"
        cancelLabel="انصراف"
        // If this fails, the mutation itself shows the error.
        onConfirm={() => confirm.mutate(id)}
      />
    </>
  );
}

/**
 * Draws the loaded document: a notice for types other than goods receipts, then the header, the
 * lines and the summary. The notice has its own text for drafts, because an old draft can no
 * longer be confirmed and the stock change has to be entered in a new document.
 */
function Details({ document }: { document: InventoryDocument }) {
  const { formatPrice } = usePriceFormatter();
  // `items` can be missing, and then the document is shown as one without lines.
  const { type, status, items = [] } = document;
  // Lines without a readable price count in the quantity but not in the purchase sum, so that sum
  // is approximate. A line of 2 at 5000 and a line of 3 without a price give 2 lines, quantity 5
  // and purchase 10000. The purchase row is hidden when the sum is null, as it is for a decrease
  // or waste.
  const totals = documentTotals(document);
  // Looked up once for all the lines here, and each card then gets its own text by `variantId`.
  const attributes = useVariantAttributes(items.map(({ variant }) => variant));
  return (
    <>
      {type === "GOODS_RECEIPT" ? null : (
        <View className="rounded-2xl border border-border bg-surface-secondary p-3.5">
          <Text selectable className="text-[13px]">
            {status === "DRAFT"
              ? "این پیش‌نویس از اسناد قدیم انبار است و دیگر تایید نمی‌شود؛ تغییر موجودی را با «سند انبار جدید» ثبت کنید."
              : "اسناد قدیم انبار فقط برای مشاهده‌اند؛ سند تازه را با «سند انبار جدید» ثبت کنید."}
          </Text>
        </View>
      )}
      <DocumentCard>
        <View className="flex-row-reverse items-center gap-3">
          <TypeTile type={type} />
          <View className="min-w-0 flex-1">
            <Text className="font-bold text-[15px]">{INVENTORY_DOCUMENT_TYPE_LABELS[type] ?? "سند"}</Text>
            <Text className="text-[12px] text-muted-foreground">{momentText(document.createdAt)}</Text>
          </View>
          <StatusPill
            label={INVENTORY_DOCUMENT_STATUS_LABELS[status] ?? status}
            tone={status === "CONFIRMED" ? "success" : "muted"}
          />
        </View>
        <InfoRow label="شماره سند" value={`#${faNumber(document.id)}`} />
        <InfoRow label="تاریخ سند" value={dayText(document.documentDate)} />
        <InfoRow label="شعبه" value={document.branch?.name || NONE} />
        <InfoRow label="تامین‌کننده" value={document.supplier?.name || NONE} />
        <InfoRow label="ایجادکننده" value={personText(document.createdByAdmin)} />
        <InfoRow label="تاییدکننده" value={personText(document.confirmedByAdmin)} />
        <InfoRow label="توضیحات" value={document.description?.trim() || NONE} />
      </DocumentCard>
      <DocumentCard title="اقلام سند">
        {items.length === 0 ? (
          <View className="items-center gap-2 rounded-xl border border-border py-6">
            <Icon as={Inbox} size={ICON_SIZE.lg} color="mutedForeground" />
            <Text className="text-muted-foreground">این سند هنوز قلمی ندارد</Text>
          </View>
        ) : (
          <View className="gap-2.5">
            {items.map((line, index) => (
              <DocumentLineCard
                key={line.id}
                line={line}
                attributes={attributes[line.variantId]}
                position={index + 1}
              />
            ))}
          </View>
        )}
      </DocumentCard>
      <DocumentCard title="خلاصه">
        <InfoRow label="تعداد ردیف" value={faNumber(totals.lines)} />
        <InfoRow label="جمع تعداد" value={faNumber(totals.quantity)} />
        {totals.purchase === null ? null : (
          <InfoRow
            emphasize
            label="جمع تقریبی خرید"
            value={formatPrice(totals.purchase, null, { fallback: NONE })}
          />
        )}
      </DocumentCard>
    </>
  );
}

/**
 * The icon of each type with its ink for the light and the dark theme. Write colours as # and six
 * hex digits, because `TypeTile` appends two more for the opacity; a short form or a colour name
 * would give an invalid background.
 */
const TYPE_LOOK: Record<InventoryDocumentType, [icon: IconComponent, light: string, dark: string]> = {
  GOODS_RECEIPT: [Package, "#006d73", "#3ab9bc"],
  INVENTORY_INCREASE: [CirclePlus, "#047b5d", "#3fb950"],
  INVENTORY_DECREASE: [CircleMinus, "#8a5a00", "#d29922"],
  INVENTORY_WASTE: [Trash2, "#c70a24", "#f85149"],
  INVENTORY_ADJUSTMENT: [SlidersHorizontal, "#4b4fb5", "#9da2ff"],
};

function TypeTile({ type }: { type: InventoryDocumentType }) {
  const { isDark } = useTheme();
  // A type that the table lacks at run time gets the goods receipt look, as destructuring
  // `undefined` would throw.
  const [icon, light, dark] = TYPE_LOOK[type] ?? TYPE_LOOK.GOODS_RECEIPT;
  const ink = isDark ? dark : light;
  // The background is the ink at about 10% opacity: "#006d73" becomes "#006d731A", and hex 1A is
  // 26 of 255.
  return (
    <View className="size-11 items-center justify-center rounded-xl" style={{ backgroundColor: `${ink}1A` }}>
      <Icon as={icon} color={ink} />
    </View>
  );
}

/**
 * Gives the full name, else the mobile number, else the email, else `NONE`. A missing person also
 * ends at `NONE`.
 */
function personText(person: InventoryDocument["createdByAdmin"]): string {
  // Dropping empty parts before joining avoids a stray space when one name is missing. Names made
  // of spaces alone trim to "", so the mobile number is tried next.
  const name = [person?.firstName, person?.lastName].filter(Boolean).join(" ").trim();
  return name || person?.mobile || person?.email || NONE;
}
