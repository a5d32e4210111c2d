/*
 * Draws the two chips of a cheque, one for its status and one for its due date. Each first reduces
 * its input to a tone, then looks up the icon and colour for that tone in a table.
 */
import Ban from "lucide-react-native/icons/ban";
import CircleCheck from "lucide-react-native/icons/circle-check";
import Clock from "lucide-react-native/icons/clock";
import Hourglass from "lucide-react-native/icons/hourglass";
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { dueLabel, dueTone } from "@/domain/dates/finance-labels";
import { StatusChip } from "@/ui/list/status-chip";
import { chequeStatusLabel, chequeStatusTone } from "./cheque-status";

/**
 * Shared, so that a warning status and an overdue date look the same.
 */
const ALARM = { icon: TriangleAlert, tone: "warning" } as const;

/**
 * The keys are the results of `chequeStatusTone`; a new tone there needs an entry here.
 */
const STATUS_LOOK = {
  positive: { icon: CircleCheck, tone: "success" },
  waiting: { icon: Hourglass, tone: "accent" },
  warning: ALARM,
  closed: { icon: Ban, tone: "muted" },
} as const;

const DUE_LOOK = {
  overdue: ALARM,
  today: { icon: Clock, tone: "accent" },
  soon: { icon: Clock, tone: "accent" },
  later: { icon: Clock, tone: "muted" },
} as const;

export function ChequeStatusChip({ status, label }: { status: string; label?: string }) {
  return (
    <StatusChip
      {...STATUS_LOOK[chequeStatusTone(status)]}
      label={label ?? chequeStatusLabel(status)}
      className="self-end"
    />
  );
}

/** Shows how far away the due date is. Only for cheques that are still waiting for payment (`isChequeWaiting`). */
export function ChequeDueChip({ daysToDue, soonDays }: { daysToDue: number; soonDays?: number }) {
  // The tone and the label both come from `daysToDue`, but `soonDays` affects only the tone. An
  // overdue label gets the word for due date in front, while the others stand alone.
  const tone = dueTone(daysToDue, soonDays);
  const label = dueLabel(daysToDue);
  return (
    <StatusChip
      {...DUE_LOOK[tone]}
      label={tone === "overdue" ? `سررسید ${label}` : label}
      className="self-end"
    />
  );
}
