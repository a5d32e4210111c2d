import Info from "lucide-react-native/icons/info";
import { View } from "react-native";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";

const TONE = {
  muted: { icon: "mutedForeground", text: "text-muted-foreground" },
  warning: { icon: "warningText", text: "text-warning-text" },
  success: { icon: "success", text: "text-success" },
} as const;

type RemarkProps = {
  icon: IconComponent;
  tone?: keyof typeof TONE;
  text: string;
  /** True if screen readers should call the text an alert. If it must be announced at once, use `AlertLine`. */
  isAlert?: boolean;
  className?: string;
  textClassName?: string;
};

/** A text of one or more lines, with an icon beside the first. */
export function Remark({
  icon,
  tone = "muted",
  text,
  isAlert = false,
  className,
  textClassName,
}: RemarkProps) {
  return (
    <View
      accessible={isAlert}
      accessibilityRole={isAlert ? "alert" : undefined}
      className={cn("flex-row-reverse items-start gap-2", className)}
    >
      <View className="pt-0.5">
        <Icon as={icon} size={ICON_SIZE.sm} color={TONE[tone].icon} />
      </View>
      <Text className={cn("min-w-0 flex-1 text-[13px]", TONE[tone].text, textClassName)}>{text}</Text>
    </View>
  );
}

type NoticeProps = Pick<RemarkProps, "text" | "isAlert"> & {
  tone?: "muted" | "warning";
  icon?: IconComponent;
};

/** A `Remark` in a grey box. */
export function Notice({ icon = Info, ...remark }: NoticeProps) {
  return <Remark {...remark} icon={icon} className="rounded-xl bg-surface-secondary px-3 py-2.5" />;
}
