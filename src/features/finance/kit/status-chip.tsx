import Ban from "lucide-react-native/icons/ban";
import CircleCheck from "lucide-react-native/icons/circle-check";
import Hourglass from "lucide-react-native/icons/hourglass";
import Pencil from "lucide-react-native/icons/pencil";
import { View } from "react-native";
import { DOCUMENT_STATUS_LABELS, documentStatusTone } from "@/domain/accounting/document-status";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import type { ThemeRole } from "@/ui/theme/theme-colors";
import { useTheme } from "@/ui/theme/use-theme";

type ChipLook = { icon: IconComponent; color: ThemeRole; background: ThemeRole };

const WAITING = { color: "accentSoftForeground", background: "accentSoft" } as const;
const DONE: ChipLook = { icon: CircleCheck, color: "success", background: "surface2" };
const OVER: ChipLook = { icon: Ban, color: "mutedForeground", background: "surface2" };

const DOCUMENT_LOOK = { draft: { icon: Pencil, ...WAITING }, posted: DONE, reversed: OVER };
const APPROVAL_LOOK: Record<string, ChipLook> = { APPROVED: DONE, REJECTED: OVER };

/** A small word with an icon: the state of something. */
export function StatusChip({ icon, label, color, background }: ChipLook & { label: string }) {
  const { colors } = useTheme();
  return (
    <View
      accessible
      accessibilityRole="text"
      accessibilityLabel={label}
      className="max-w-full flex-row-reverse items-center gap-1 self-end rounded-xl px-2 py-0.5"
      style={{ backgroundColor: colors[background] }}
    >
      <Icon as={icon} size={ICON_SIZE.xs} color={color} />
      <Text
        numberOfLines={2}
        className="shrink font-medium text-[12px] leading-[20px]"
        style={{ color: colors[color] }}
      >
        {label}
      </Text>
    </View>
  );
}

type DocumentStatusChipProps = { status: string; label?: string };

export function DocumentStatusChip({ status, label }: DocumentStatusChipProps) {
  const known: Record<string, string | undefined> = DOCUMENT_STATUS_LABELS;
  return <StatusChip {...DOCUMENT_LOOK[documentStatusTone(status)]} label={label ?? known[status] ?? ""} />;
}

export function ApprovalStatusChip({ status, label }: { status: string; label: string }) {
  return <StatusChip {...(APPROVAL_LOOK[status] ?? { icon: Hourglass, ...WAITING })} label={label} />;
}
