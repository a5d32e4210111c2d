import ChevronLeft from "lucide-react-native/icons/chevron-left";
import type { ReactNode } from "react";
import { View } from "react-native";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Ltr } from "@/ui/ltr";
import { Text } from "@/ui/text";

export const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <View className="gap-1.5">
    <Text accessibilityRole="header" className="text-[12px] text-muted-foreground">
      {title}
    </Text>
    <RowCard>{children}</RowCard>
  </View>
);

/** A card around rows. It hides the separator below the last row, because the card has its own border there. */
export const RowCard = ({ children }: { children: ReactNode }) => (
  <View className="overflow-hidden rounded-2xl border border-border bg-surface">
    <View className="-mb-px">{children}</View>
  </View>
);

export const ROW = "min-h-12 flex-row-reverse items-center gap-3 border-b border-separator px-3 py-2";

type RowProps = {
  label: string;
  value: string;
  /** True for a username or phone number, which is shown left to right and can be copied. */
  ltr?: boolean;
};

const VALUE = "shrink text-left font-num text-[13px] text-muted-foreground";

export const Row = ({ label, value, ltr = false }: RowProps) => (
  <View className={ROW}>
    <Text numberOfLines={1} className="flex-1 font-num">
      {label}
    </Text>
    {ltr ? (
      <Ltr selectable className={VALUE}>
        {value}
      </Ltr>
    ) : (
      <Text numberOfLines={1} className={VALUE}>
        {value}
      </Text>
    )}
  </View>
);

type LinkRowProps = { title: string; meta: string; onPress?: () => void };

export const LinkRow = ({ title, meta, onPress }: LinkRowProps) => (
  <AnimatedPressable
    accessibilityRole={onPress ? "button" : "text"}
    accessibilityLabel={title}
    disabled={!onPress}
    onPress={onPress}
    className={ROW}
  >
    <View className="min-w-0 flex-1">
      <Text numberOfLines={1} className="font-num">
        {title}
      </Text>
      <Text numberOfLines={1} className="font-num text-[12px] text-muted-foreground">
        {meta}
      </Text>
    </View>
    {onPress ? <Icon as={ChevronLeft} size={ICON_SIZE.sm} color="mutedForeground" /> : null}
  </AnimatedPressable>
);
