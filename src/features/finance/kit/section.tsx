import ChevronLeft from "lucide-react-native/icons/chevron-left";
import type { ReactNode } from "react";
import { Pressable, type StyleProp, View, type ViewStyle } from "react-native";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";

export type FinanceSectionProps = {
  title: string;
  subtitle?: string;
  actionLabel?: string;
  onActionPress?: () => void;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
};

/** A titled block of a finance screen. It spans the full width; the cards in it have their own side margins. */
export function FinanceSection({
  title,
  subtitle,
  actionLabel = "همه",
  onActionPress,
  style,
  children,
}: FinanceSectionProps) {
  return (
    <View className="gap-2" style={style}>
      <View className="flex-row-reverse items-baseline gap-2 px-5">
        <Text accessibilityRole="header" numberOfLines={1} className="shrink font-bold text-[15px]">
          {title}
        </Text>
        <Text numberOfLines={1} className="min-w-0 flex-1 text-[12px] text-muted-foreground">
          {subtitle}
        </Text>
        {onActionPress ? (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={`${actionLabel} ${title}`}
            hitSlop={10}
            onPress={() => onActionPress()}
            className="flex-row-reverse items-center gap-0.5 self-center active:opacity-60"
          >
            <Text className="font-medium text-[13px] text-link">{actionLabel}</Text>
            <Icon as={ChevronLeft} size={ICON_SIZE.xs} color="link" />
          </Pressable>
        ) : null}
      </View>
      {children}
    </View>
  );
}

/** The card that holds a group of rows. */
export function FinanceCardGroup({
  style,
  children,
}: {
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}) {
  return (
    <View className="mx-4 overflow-hidden rounded-2xl border border-border bg-surface" style={style}>
      {children}
    </View>
  );
}
