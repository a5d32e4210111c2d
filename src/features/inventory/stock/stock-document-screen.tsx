/*
 * Shows one stock document, chosen by the route parameter, and lets a permitted user cancel it or
 * discard an open count. The id feeds the query, whose result goes to the frame as a whole and,
 * once loaded, to the summary and the line cards. Cancelling takes two steps: the button only
 * opens the dialog, and confirming there starts the mutation. The type and status of the document
 * decide whether the button appears and which wording both steps share.
 */
import { Stack, useLocalSearchParams } from "expo-router";
import Ban from "lucide-react-native/icons/ban";
import { useState } from "react";
import { ActivityIndicator, View } from "react-native";
import { usePermissions } from "@/core/access/permission-checks";
import { STOCK_DOCUMENT_STATUS_LABELS, type StockDocumentStatus } from "@/domain/inventory/stock-labels";
import { faNumber } from "@/domain/text/fa-number";
import { usePriceFormatter } from "@/money/price-formatter";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { withImpact } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { useSafeBack } from "@/ui/use-safe-back";
import { DocumentCard, DocumentFrame, StatusPill } from "../document-frame";
import { InfoRow } from "../info-row";
import { businessDayText, momentText, NONE } from "../numbers";
import { useCancelStockDocument, useStockDocument } from "./api";
import { LineCard } from "./line-card";
import { isOpenCount, type StockDocument } from "./records";
import { titleOfStockDocument } from "./title";

const TONES = { DRAFT: "muted", COUNTING: "warning", ISSUED: "success", CANCELLED: "danger" } as const;
/**
 * The fallback covers a status that the map lacks at runtime: it gets the same tone as a draft,
 * while the pill shows the raw status as its label.
 */
const toneOf = (status: StockDocumentStatus) => TONES[status] ?? "muted";

export function StockDocumentPage() {
  const { stockDocumentId } = useLocalSearchParams();
  // Expo Router gives an array for a repeated parameter and undefined for an absent one. Both
  // become null here, and with a null id the dialog's confirm handler sends nothing.
  const id = typeof stockDocumentId === "string" ? stockDocumentId : null;
  const query = useStockDocument(id);
  const cancel = useCancelStockDocument();
  const back = useSafeBack("/(tabs)/manage");
  const [asks, setAsks] = useState(false);
  const document = query.data;
  // Until the document has loaded, this is false, so no button shows and the default wording
  // chosen below cannot be seen.
  const canCancel = useMayCancel(document);
  const isCount = document ? isOpenCount(document) : false;
  const words = isCount ? DISCARD : CANCEL;

  return (
    <>
      <Stack.Screen options={{ title: "سند انبار" }} />
      <DocumentFrame
        title={document ? titleOfStockDocument(document) : "سند انبار"}
        onBack={back}
        query={query}
        failedTitle="خطا در دریافت سند انبار"
        actions={
          canCancel ? (
            <CancelButton
              label={words.button}
              accessibilityLabel={words.title}
              isCancelling={cancel.isPending}
              onPress={() => setAsks(true)}
            />
          ) : null
        }
      >
        {document ? (
          <>
            <Summary document={document} />
            <DocumentCard title="اقلام سند">
              {document.type === "COUNT" && document.status === "ISSUED" ? (
                <Text className="text-[12px] text-muted-foreground">
                  آنچه بین شروع شمارش و شمردن هر کالا فروخته شده، به عدد شما اضافه شده است.
                </Text>
              ) : null}
              <View className="gap-2.5">
                {document.lines.map((line) => (
                  <LineCard key={line.id} line={line} type={document.type} />
                ))}
              </View>
            </DocumentCard>
          </>
        ) : null}
      </DocumentFrame>
      <ConfirmDialog
        open={asks}
        onOpenChange={setAsks}
        title={words.title}
        description={words.description}
        confirmLabel={words.confirm}
        cancelLabel="انصراف"
        confirmTone="danger"
        onConfirm={() => {
          // If the request fails, the mutation itself shows the error.
          if (id) cancel.mutate({ id });
        }}
      />
    </>
  );
}

const CANCEL = {
  button: "ابطال سند",
  title: "ابطال سند انبار",
  description: "با ابطال، حرکت معکوس همین سند ثبت می‌شود و موجودی به حال پیش از آن برمی‌گردد. ادامه می‌دهید؟",
  confirm: "ابطال سند",
};
/**
 * Needs the same keys as `CANCEL`, because the page reads either set through `words`. The texts
 * differ because an open count has not been posted, so there is no stock movement to reverse.
 */
const DISCARD = {
  button: "کنار گذاشتن شمارش",
  title: "کنار گذاشتن شمارش",
  description: "این شمارش هنوز ثبت نشده است و کنار گذاشته می‌شود؛ موجودی تغییری نمی‌کند.",
  confirm: "کنار بگذار",
};

/** Users with only the permission to adjust stock may cancel adjustments and waste, but no other documents. */
function useMayCancel(document: StockDocument | undefined): boolean {
  // Must stay above the early return: the document is undefined on the first renders and arrives
  // later, and React needs the same hooks to run each time.
  const { unknown, can } = usePermissions();
  // Permissions cannot override the status. A document that is already CANCELLED gives false for
  // everyone.
  if (!document || (document.status !== "ISSUED" && !isOpenCount(document))) return false;
  const isAdjustment = document.type === "WASTE" || document.type === "ADJUSTMENT";
  // While `unknown` is true, the button shows without a permission check. Otherwise, a user with
  // only `inventory.stock_adjust` gets true for an issued WASTE document, but false for an issued
  // TRANSFER or an open count.
  return unknown || can("inventory.confirm") || (isAdjustment && can("inventory.stock_adjust"));
}

function Summary({ document }: { document: StockDocument }) {
  const { formatPrice } = usePriceFormatter();
  const { status, targetBranchName, snapshotAt, value, journalEntryNumber, cancelledAt, cancelEntryNumber } =
    document;
  // A draft or running count hides its value even if one is present. The test is against null, so
  // an issued document with a value of 0 keeps its row.
  const hasValue = value !== null && status !== "DRAFT" && status !== "COUNTING";
  return (
    <DocumentCard>
      <View className="flex-row-reverse items-center justify-between gap-3">
        <Text className="flex-1 font-bold text-[15px]">{titleOfStockDocument(document)}</Text>
        <StatusPill label={STOCK_DOCUMENT_STATUS_LABELS[status] ?? status} tone={toneOf(status)} />
      </View>
      <InfoRow label="تاریخ سند" value={businessDayText(document.docDate)} />
      <InfoRow label={document.type === "TRANSFER" ? "از شعبه" : "شعبه"} value={document.branchName} />
      {targetBranchName ? <InfoRow label="به شعبه" value={targetBranchName} /> : null}
      {snapshotAt ? <InfoRow label="زمان شمارش" value={momentText(snapshotAt)} /> : null}
      <InfoRow label="توضیحات" value={document.reason?.trim() || NONE} />
      {hasValue ? (
        <InfoRow emphasize label="ارزش" value={formatPrice(Number(value), null, { fallback: NONE })} />
      ) : null}
      {journalEntryNumber === null ? null : (
        <InfoRow label="سند حسابداری" value={faNumber(journalEntryNumber)} />
      )}
      {cancelledAt ? <InfoRow label="ابطال" value={momentText(cancelledAt)} /> : null}
      {cancelEntryNumber === null ? null : (
        <InfoRow label="سند حسابداری ابطال" value={faNumber(cancelEntryNumber)} />
      )}
    </DocumentCard>
  );
}

type CancelButtonProps = {
  label: string;
  /**
   * Read by screen readers in both states, which matters while the spinner has replaced the
   * visible label.
   */
  accessibilityLabel: string;
  /**
   * Comes from the pending state of the mutation. It also disables the button, so the dialog
   * cannot be reopened from it while a request is running.
   */
  isCancelling: boolean;
  onPress: () => void;
};

function CancelButton({ label, accessibilityLabel, isCancelling, onPress }: CancelButtonProps) {
  // The spinner takes its colour as a prop, not from a class name, so it has to be read from the
  // theme.
  const { colors } = useTheme();
  return (
    <AnimatedPressable
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      aria-disabled={isCancelling}
      disabled={isCancelling}
      onPress={withImpact(onPress)}
      className="min-h-12 flex-1 flex-row-reverse items-center justify-center gap-2 rounded-xl border border-danger"
    >
      {isCancelling ? (
        <ActivityIndicator size="small" color={colors.danger} />
      ) : (
        <>
          <Icon as={Ban} color="dangerText" />
          <Text className="font-medium text-danger-text">{label}</Text>
        </>
      )}
    </AnimatedPressable>
  );
}
