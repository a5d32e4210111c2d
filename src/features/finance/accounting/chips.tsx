/*
 * Provides the small chips of the accounting screens: one for the status of a journal entry, and a
 * neutral one for other facts. The status chip gets its words and its tone from the journal label
 * functions, and `STATUS_LOOK` turns the tone into an icon and a color.
 */
import CircleCheck from "lucide-react-native/icons/circle-check";
import Hourglass from "lucide-react-native/icons/hourglass";
import Undo2 from "lucide-react-native/icons/undo-2";
import { View } from "react-native";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { StatusChip } from "@/ui/list/status-chip";
import { Text } from "@/ui/text";
import { journalStatusLabel, journalStatusTone } from "./journal/journal-labels";

/**
 * The keys are the results of `journalStatusTone`, so a new tone there needs an entry here.
 */
const STATUS_LOOK = {
  positive: { icon: CircleCheck, tone: "success" },
  waiting: { icon: Hourglass, tone: "accent" },
  warning: { icon: Undo2, tone: "warning" },
} as const;

export function JournalStatusChip({
  status,
  displayStatus,
}: {
  /**
   * Decides the icon and color by itself. `displayStatus` can affect the wording only.
   */
  status: string;
  displayStatus?: string | null;
}) {
  // Used for both the chip and the spoken text, which the wrapping view presents as one element.
  const label = journalStatusLabel(status, displayStatus);
  return (
    <View accessible accessibilityRole="text" accessibilityLabel={`وضعیت: ${label}`}>
      <StatusChip {...STATUS_LOOK[journalStatusTone(status)]} label={label} className="self-end" />
    </View>
  );
}

/** A neutral chip for a fact about a record, such as the source of an entry or the level of an account. */
export function AccountingTagChip({ label, icon }: { label: string; icon?: IconComponent }) {
  return (
    <View className="max-w-full flex-row-reverse items-center gap-1 self-end rounded-full bg-surface-secondary px-2 py-0.5">
      {icon ? <Icon as={icon} size={ICON_SIZE.xs} color="mutedForeground" /> : null}
      <Text numberOfLines={1} className="shrink font-medium text-[12px] leading-[20px] text-muted-foreground">
        {label}
      </Text>
    </View>
  );
}
