import { useState } from "react";
import { RefreshControl, ScrollView, View } from "react-native";
import { INVOICE_KIND_LABELS } from "@/domain/invoices/labels";
import type { InvoiceRecord } from "@/domain/invoices/records";
import { ImageZoomViewer } from "@/media/pictures/image-zoom-viewer";
import { usePriceFormatter } from "@/money/price-formatter";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { withImpact } from "@/ui/haptic";
import { useListRefresh } from "@/ui/list/list-states";
import { OrderActionBar } from "@/ui/order-action-bar";
import type { InvoiceImageSource } from "../sending/invoice-image-source";
import { InvoiceSendSmsSheet } from "../sending/invoice-send-sms-sheet";
import { InvoiceShareSheet } from "../sending/invoice-share-sheet";
import { InvoiceActionsSheet } from "./invoice-actions-sheet";
import { InvoiceDocumentPreview } from "./invoice-document-preview";
import { AmountsCard, HeroCard, HistoryCard, LinesCard, NoteCard } from "./invoice-facts";
import { InvoiceHeader } from "./invoice-header";
import { type InvoiceQuestion, useInvoiceActions } from "./use-invoice-actions";

type InvoiceActions = ReturnType<typeof useInvoiceActions>;
type Sheet = "actions" | "share" | "sms";

/** The assumed height of the bar at the bottom, until it has been measured. */
const BAR_HEIGHT = 96;

const QUESTIONS: Record<InvoiceQuestion, { title: string; description: string; confirmLabel: string }> = {
  cancel: {
    title: "باطل کردن فاکتور",
    description: "این سند با مهر «باطل شده» باقی می‌ماند و دیگر به حالت صادر شده برنمی‌گردد.",
    confirmLabel: "باطل کردن",
  },
  delete: {
    title: "حذف پیش‌نویس",
    description: "این پیش‌نویس برای همیشه حذف می‌شود.",
    confirmLabel: "حذف",
  },
};

type KnownInvoiceProps = { invoice: InvoiceRecord; reload: () => Promise<void> };

export function LoadedInvoice({ invoice, reload }: KnownInvoiceProps) {
  const { formatPrice } = usePriceFormatter();
  const { isRefreshing, refresh } = useListRefresh(reload);
  const [opened, setOpened] = useState<{ sheet: Sheet } | null>(null);
  const [picture, setPicture] = useState<InvoiceImageSource | null>(null);
  const bind = (sheet: Sheet) => ({
    isOpen: opened?.sheet === sheet,
    onOpenChange: (isOpen: boolean) => {
      // A sheet may report its closing only after the next sheet has opened. The next sheet must then stay open.
      if (!isOpen) setOpened((open) => (open?.sheet === sheet ? null : open));
    },
  });
  const show = (sheet: Sheet) => withImpact(() => setOpened({ sheet }));
  // Closes the sheet from which an action was started, but not one that was opened while the action was running.
  const closeThisOpening = () => setOpened((open) => (open === opened ? null : open));
  const actions = useInvoiceActions(invoice, closeThisOpening);
  const [barHeight, setBarHeight] = useState(BAR_HEIGHT);

  return (
    <View className="flex-1 overflow-hidden bg-background">
      <InvoiceHeader onMore={actions.hasAny ? show("actions") : undefined} onSend={show("share")} />
      <ScrollView
        contentContainerStyle={{ gap: 12, padding: 16, paddingBottom: barHeight + 24 }}
        refreshControl={<RefreshControl refreshing={isRefreshing} onRefresh={refresh} />}
      >
        <HeroCard invoice={invoice} />
        <InvoiceDocumentPreview
          invoiceId={invoice.id}
          updatedAt={invoice.updatedAt}
          pageSize={invoice.pageSize}
          onPressExpand={setPicture}
        />
        <LinesCard invoice={invoice} formatPrice={formatPrice} />
        <AmountsCard invoice={invoice} formatPrice={formatPrice} />
        <NoteCard note={invoice.note} />
        <HistoryCard invoice={invoice} />
      </ScrollView>
      <NextStep invoice={invoice} actions={actions} onSend={show("share")} onMeasure={setBarHeight} />

      <InvoiceActionsSheet
        {...bind("actions")}
        {...actions.handlers}
        invoice={invoice}
        pendingAction={actions.pendingAction}
      />
      <InvoiceShareSheet
        {...bind("share")}
        invoice={invoice}
        canShare={actions.canShare}
        onSendSms={() => setOpened({ sheet: "sms" })}
      />
      <InvoiceSendSmsSheet {...bind("sms")} invoice={invoice} />
      <Question actions={actions} />
      <ImageZoomViewer
        visible={picture !== null}
        onClose={() => setPicture(null)}
        source={picture}
        accessibilityLabel="تصویر فاکتور"
      />
    </View>
  );
}

type NextStepProps = {
  invoice: InvoiceRecord;
  actions: InvoiceActions;
  onSend: () => void;
  onMeasure: (height: number) => void;
};

/**
 * The bar at the bottom, with the button for the next step: issuing a draft, or sending an issued invoice to the
 * customer. If there is no next step, as for a cancelled invoice, the bar shows the invoice's status instead.
 */
function NextStep({ invoice: { status, kind }, actions, onSend, onMeasure }: NextStepProps) {
  const { onIssue } = actions.handlers;
  // Any other status is treated as issued, because a later version of the service may send new statuses.
  if (status !== "DRAFT" && status !== "CANCELLED") {
    return <OrderActionBar label="ارسال برای مشتری" onPress={onSend} onMeasure={onMeasure} />;
  }
  return (
    <OrderActionBar
      label={status === "DRAFT" && onIssue ? `صدور ${INVOICE_KIND_LABELS[kind] ?? "سند"}` : undefined}
      terminalLabel={status === "DRAFT" ? "این فاکتور هنوز پیش‌نویس است" : "این فاکتور باطل شده است"}
      onPress={onIssue}
      isSaving={actions.pendingAction === "issue"}
      onMeasure={onMeasure}
    />
  );
}

function Question({ actions }: { actions: InvoiceActions }) {
  const { question, isAsked, release, confirm } = actions.asked;
  return (
    <ConfirmDialog
      open={isAsked}
      onOpenChange={release}
      {...QUESTIONS[question]}
      cancelLabel="انصراف"
      confirmTone="danger"
      onConfirm={() => confirm(question)}
    />
  );
}
