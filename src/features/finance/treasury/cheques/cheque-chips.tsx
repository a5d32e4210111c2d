import Ban from "lucide-react-native/icons/ban";
import CircleCheck from "lucide-react-native/icons/circle-check";
import Clock from "lucide-react-native/icons/clock";
import Hourglass from "lucide-react-native/icons/hourglass";
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { dueLabel, dueTone } from "@/domain/dates/finance-labels";
import { StatusChip } from "../../kit/status-chip";
import { chequeStatusLabel, chequeStatusTone } from "./cheque-status";

const ACTIVE = { color: "accentSoftForeground", background: "accentSoft" } as const;
const QUIET = { color: "mutedForeground", background: "surface2" } as const;
const ALARM = { icon: TriangleAlert, color: "warningText", background: "surface2" } as const;

const STATUS_LOOK = {
  positive: { icon: CircleCheck, color: "success", background: "surface2" },
  waiting: { icon: Hourglass, ...ACTIVE },
  warning: ALARM,
  closed: { icon: Ban, ...QUIET },
} as const;

const DUE_LOOK = {
  overdue: ALARM,
  today: { icon: Clock, ...ACTIVE },
  soon: { icon: Clock, ...ACTIVE },
  later: { icon: Clock, ...QUIET },
} as const;

export function ChequeStatusChip({ status, label }: { status: string; label?: string }) {
  return <StatusChip {...STATUS_LOOK[chequeStatusTone(status)]} label={label ?? chequeStatusLabel(status)} />;
}

/** How far the due day is, for a cheque that is still open. */
export function ChequeDueChip({ daysToDue, soonDays }: { daysToDue: number; soonDays?: number }) {
  const tone = dueTone(daysToDue, soonDays);
  const label = dueLabel(daysToDue);
  return <StatusChip {...DUE_LOOK[tone]} label={tone === "overdue" ? `سررسید ${label}` : label} />;
}
