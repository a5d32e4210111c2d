/*
 * Shows the status of a finance document or of an approval as a small chip. Both components look
 * up an icon and a tone in a constant table and pass them, with the label, to the shared
 * `StatusChip`. Document statuses first go through `documentStatusTone`, whereas approval statuses
 * are looked up directly.
 */
import Ban from "lucide-react-native/icons/ban";
import CircleCheck from "lucide-react-native/icons/circle-check";
import Hourglass from "lucide-react-native/icons/hourglass";
import Pencil from "lucide-react-native/icons/pencil";
import { DOCUMENT_STATUS_LABELS, documentStatusTone } from "@/domain/accounting/document-status";
import type { IconComponent } from "@/ui/icon";
import { type ChipTone, StatusChip } from "@/ui/list/status-chip";

type ChipLook = { icon: IconComponent; tone: ChipTone };

const DONE: ChipLook = { icon: CircleCheck, tone: "success" };
const OVER: ChipLook = { icon: Ban, tone: "muted" };

/**
 * Keyed by the result of `documentStatusTone`, so a new tone there fails type checking until it
 * gets a look here.
 */
const DOCUMENT_LOOK: Record<ReturnType<typeof documentStatusTone>, ChipLook> = {
  draft: { icon: Pencil, tone: "accent" },
  posted: DONE,
  reversed: OVER,
};
const APPROVAL_LOOK: Record<string, ChipLook> = { APPROVED: DONE, REJECTED: OVER };

type DocumentStatusChipProps = { status: string; label?: string };

export function DocumentStatusChip({ status, label }: DocumentStatusChipProps) {
  // The wider type lets any string be looked up; a status without a label gives undefined, and the
  // chip's text is then empty.
  const known: Record<string, string | undefined> = DOCUMENT_STATUS_LABELS;
  return (
    <StatusChip
      {...DOCUMENT_LOOK[documentStatusTone(status)]}
      label={label ?? known[status] ?? ""}
      className="self-end"
    />
  );
}

export function ApprovalStatusChip({ status, label }: { status: string; label: string }) {
  // Any status other than `APPROVED` or `REJECTED` counts as still waiting.
  const look = APPROVAL_LOOK[status] ?? { icon: Hourglass, tone: "accent" };
  return <StatusChip {...look} label={label} className="self-end" />;
}
