/*
 * Small display parts shared by the online order views: a status chip, a box for notices and an
 * error line, with some general parts passed on under the names used here. They keep no state and
 * draw only what their props contain.
 */
import CircleAlert from "lucide-react-native/icons/circle-alert";
import { View } from "react-native";
import type { OnlineOrderTone } from "@/domain/orders/online-order";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { type ChipTone, StatusChip } from "@/ui/list/status-chip";
import { Text } from "@/ui/text";

export { InfoRow, SectionCard as DetailCard } from "@/ui/section-card";
export { SheetMoneyInput as OrderMoneyInput } from "../money-sheet/fields";
export { SheetNote as Note } from "../money-sheet/sheet-note";

/**
 * The `Record` type makes a tone without a chip colour a compile error.
 */
const TONES: Record<OnlineOrderTone, ChipTone> = {
  neutral: "muted",
  info: "accent",
  warning: "warning",
  success: "success",
  danger: "danger",
};

/** Shows the status of an online order, of its installment request or of a proof of payment. */
export const ToneChip = ({ label, tone }: { label: string; tone: OnlineOrderTone }) => (
  <StatusChip tone={TONES[tone]} label={label} className="shrink" />
);

/** A box with something that the user must read before confirming the step. */
export function Callout({ title, text, warns = false }: { title: string; text: string; warns?: boolean }) {
  // A warning changes the border and the title; the text below stays muted in both cases.
  return (
    <View
      className={cn("gap-1 rounded-2xl border bg-surface p-3.5", warns ? "border-warning" : "border-border")}
    >
      <Text className={cn("font-bold", warns && "text-warning-text")}>{title}</Text>
      <Text className="text-[13px] text-muted-foreground">{text}</Text>
    </View>
  );
}

/**
 * Null, undefined and an empty message all draw nothing, so a caller can pass its error on without
 * checking it.
 */
export function InlineError({ message }: { message?: string | null }) {
  if (!message) return null;
  // The polite live region lets Android's screen reader announce the message when it appears,
  // without interrupting what is being read.
  return (
    <View
      accessibilityLiveRegion="polite"
      className="flex-row-reverse items-center gap-2 rounded-xl border border-danger bg-surface-secondary p-3"
    >
      <Icon as={CircleAlert} size={ICON_SIZE.sm} color="dangerText" />
      <Text className="shrink text-[13px] text-danger-text">{message}</Text>
    </View>
  );
}
