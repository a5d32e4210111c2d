/*
 * Turns an invoice's status and kind into the list of actions shown in a bottom sheet. Each action
 * is described once in a fixed table that pairs a condition on the invoice with the handler from
 * the props. A row survives when its condition holds and its handler was given, so permissions act
 * through missing handlers and the invoice's state through the conditions. The surviving rows go
 * to ActionRows, with a loading mark on the one that is running.
 */
import Ban from "lucide-react-native/icons/ban";
import CircleCheck from "lucide-react-native/icons/circle-check";
import Copy from "lucide-react-native/icons/copy";
import Pencil from "lucide-react-native/icons/pencil";
import Receipt from "lucide-react-native/icons/receipt";
import Trash2 from "lucide-react-native/icons/trash-2";
import type { InvoiceRecord } from "@/domain/invoices/records";
import { withSelection } from "@/ui/haptic";
import { ActionRows } from "@/ui/sheet/action-rows";
import { AppSheet } from "@/ui/sheet/app-sheet";

export type InvoiceAction = "issue" | "edit" | "convert" | "duplicate" | "cancel" | "delete";

type InvoiceActionsSheetProps = {
  isOpen: boolean;
  onOpenChange: (isOpen: boolean) => void;
  invoice: Pick<InvoiceRecord, "status" | "kind">;
  /**
   * The row with this id shows as loading; null means that no action is running.
   */
  pendingAction: InvoiceAction | null;
  /** Actions without a handler are not shown. */
  onIssue?: () => void;
  onEdit?: () => void;
  onConvert?: () => void;
  onDuplicate?: () => void;
  onCancel?: () => void;
  onDelete?: () => void;
};

/** The actions that the invoice's status and kind allow. An action does not close the sheet: its handler has to. */
export function InvoiceActionsSheet(props: InvoiceActionsSheetProps) {
  const { isOpen, onOpenChange, invoice, pendingAction } = props;
  const isDraft = invoice.status === "DRAFT";
  const isIssued = invoice.status === "ISSUED";
  const isProforma = invoice.kind === "PROFORMA";
  // An issued proforma gets convert, duplicate and cancel, a draft gets issue, edit, duplicate and
  // delete, and a cancelled invoice keeps just duplicate. The order here is the order on screen.
  const rows = [
    {
      id: "issue",
      icon: CircleCheck,
      label: isProforma ? "صدور پیش‌فاکتور" : "صدور فاکتور",
      hint: "شماره می‌گیرد و قابل ارسال برای مشتری می‌شود",
      isOffered: isDraft,
      run: props.onIssue,
    },
    { id: "edit", icon: Pencil, label: "ویرایش", isOffered: isDraft, run: props.onEdit },
    {
      id: "convert",
      icon: Receipt,
      label: "تبدیل به فاکتور",
      hint: "یک فاکتور تازه با شماره جدید ساخته می‌شود",
      isOffered: isProforma && isIssued,
      run: props.onConvert,
    },
    { id: "duplicate", icon: Copy, label: "کپی به پیش‌نویس تازه", isOffered: true, run: props.onDuplicate },
    {
      id: "cancel",
      icon: Ban,
      label: "باطل کردن",
      hint: "سند با مهر «باطل شده» باقی می‌ماند",
      destructive: true,
      isOffered: isIssued,
      run: props.onCancel,
    },
    {
      id: "delete",
      icon: Trash2,
      label: "حذف پیش‌نویس",
      destructive: true,
      isOffered: isDraft,
      run: props.onDelete,
    },
  ].flatMap(({ isOffered, run, ...row }) => {
    // In flatMap an empty array adds nothing, while the plain object returned below is added as
    // one row.
    if (!isOffered || !run) return [];
    const onPress = withSelection(run);
    return { ...row, onPress, loading: pendingAction === row.id };
  });
  return (
    <AppSheet isOpen={isOpen} onClose={() => onOpenChange(false)} title="عملیات فاکتور">
      <ActionRows rows={rows} />
    </AppSheet>
  );
}
